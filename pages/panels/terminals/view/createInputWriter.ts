import { logFailure } from "../../../base/telemetry/index.ts"
import type { TerminalClient } from "./TerminalClient.ts"

/** Sends what is typed. Never fails: the first failure of a row is logged, and the terminal stays usable. */
export function createInputWriter(
  client: Pick<TerminalClient, "write">
): (data: string) => Promise<void> {
  let hasFailed = false
  return async function writeTerminalInput(data) {
    try {
      await client.write(data, "input")
      hasFailed = false
    } catch (error) {
      if (!hasFailed) logFailure("Terminal input write failed", error)
      hasFailed = true
    }
  }
}
