@echo off
rem Builds what is missing and starts the game. Everything behind play goes to the game: play --size 1600x900
setlocal
cd /d "%~dp0"

dotnet --version >nul 2>nul
if errorlevel 1 (
    echo The .NET 10 SDK is missing. It is at https://dotnet.microsoft.com/download
    pause
    exit /b 1
)

if not exist artifacts mkdir artifacts
set "built=(Get-Item artifacts\play.built -ErrorAction Ignore).LastWriteTime"
set "files=@(Get-ChildItem src, content -Recurse -File) + @(Get-Item Directory.*)"
powershell -NoProfile -Command "$built = %built%; exit [int](@(%files% | Where-Object LastWriteTime -gt $built).Count -gt 0)"
if not errorlevel 1 goto start

echo Building the game ...
echo. > artifacts\play.now
call :build src\Servers
if errorlevel 1 exit /b 1
call :build src\Game
if errorlevel 1 exit /b 1
move /y artifacts\play.now artifacts\play.built >nul

:start
rem The file play says why.
set DOTNET_GCgen0size=4000000
artifacts\bin\Game\release\Quorrin.exe %*
exit /b %errorlevel%

:build
dotnet build %1 -c Release > artifacts\build.log 2>&1
if not errorlevel 1 exit /b 0
findstr /c:"error" artifacts\build.log
echo %1 does not build.
pause
exit /b 1
