import { formatLogLine } from "./formatLogLine.ts"
import { addLogSink } from "./logger.ts"

/** Shows the log in the terminal, for whoever develops the app. */
export function printLog(): () => void {
  return addLogSink((line) => console.log(formatLogLine(line)))
}
