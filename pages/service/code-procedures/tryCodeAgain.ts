import { desktopApi } from "../../base/desktop-api/index.ts"
import { logFailure } from "../../base/telemetry/index.ts"

/**
 * Reads again what failed, since the user asks for it. That may have been the runtime of this machine, which
 * otherwise rests for a while before its next start.
 */
export async function tryCodeAgain(read: () => unknown): Promise<void> {
  try {
    await desktopApi?.hurryCoding()
  } catch (cause) {
    logFailure("Coding on this machine was not hurried", { cause })
  }
  await read()
}
