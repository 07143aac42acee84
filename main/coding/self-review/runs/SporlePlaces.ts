import { realpathSync } from "node:fs"
import { join } from "node:path"
import { isInsideFolder } from "../../../base/paths/index.ts"
import { ownWorkFolder } from "../../code-backend/index.ts"

/** Where an account's self-reviews lie: in the home of its agent runtime. */
export class SporlePlaces {
  readonly oskaHome: string
  /** Has a folder for each run, for as long as that runs. */
  readonly runsRoot: string
  readonly runsFile: string

  constructor(oskaHome: string) {
    this.oskaHome = oskaHome
    const folder = ownWorkFolder(oskaHome)
    this.runsRoot = join(folder, "runs")
    this.runsFile = join(folder, "runs.json")
  }

  readonly isRunFolder = (folder: string): boolean =>
    isInsideFolder(this.runsRoot, folder) || isInsideFolder(followLinks(this.runsRoot), folder)
}

function followLinks(folder: string): string {
  try {
    return realpathSync(folder)
  } catch {
    return folder
  }
}
