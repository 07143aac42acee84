import { beginLaunch, endFailedStart, guardStandardStreams } from "./desktop/shell/index.ts"

// Only what has to come before the browser's launch is loaded here. Everything else loads while the
// browser starts.
guardStandardStreams()
try {
  const launch = await beginLaunch()
  if (!launch) process.exit()
  const { desktopMain } = await import("./desktopMain.ts")
  await desktopMain(launch)
} catch (error) {
  endFailedStart(error)
}
