import { readFileSync, rmSync } from "node:fs"
import { join } from "node:path"
import { writeWholeFileSync } from "../../../base/storage/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("account")

/** A file of its own, since the app ends right after the choice and has to know that it was kept. */
const FILE = "home-server"

/** The home server that the user has chosen, or null. `folder` is the one for the app's data. */
export function readChosenServer(folder: string): string | null {
  try {
    return readFileSync(join(folder, FILE), "utf8")
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== "ENOENT") {
      logger.error("The choice of a server cannot be read", { error })
    }
    return null
  }
}

/** Null goes back to the server that the app comes with. */
export function storeChosenServer(folder: string, wendleURL: string | null): void {
  if (wendleURL === null) rmSync(join(folder, FILE), { force: true })
  else writeWholeFileSync(join(folder, FILE), wendleURL)
}
