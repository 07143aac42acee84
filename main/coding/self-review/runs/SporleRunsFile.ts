import { Option, Schema } from "effect"
import { mkdirSync, readFileSync } from "node:fs"
import { dirname } from "node:path"
import { SporleRun, type SporleState } from "#shared/desktop/self-review/rpc.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { writeWholeFileSync } from "../../../base/storage/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const logger = getLogger("self-review")

/** The runs of one account. Findings quote what people wrote, so nobody else may read them. */
export class SporleRunsFile {
  readonly #path: string

  constructor(path: string) {
    this.#path = path
  }

  /** A run that can't be read costs only itself. */
  read(): SporleState {
    try {
      const stored: unknown = JSON.parse(readFileSync(this.#path, "utf8"))
      const runs: unknown = isRecord(stored) ? stored["runs"] : null
      return { runs: Array.isArray(runs) ? runs.flatMap((run) => Option.toArray(decode(run))) : [] }
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== "ENOENT") {
        logger.warn("The runs of the self-review could not be read", { error })
      }
      return { runs: [] }
    }
  }

  /** Throws when the disk does not take it. */
  save({ runs }: SporleState): void {
    mkdirSync(dirname(this.#path), { recursive: true, mode: 0o700 })
    writeWholeFileSync(this.#path, JSON.stringify({ runs }))
  }
}

const decode = Schema.decodeUnknownOption(SporleRun)
