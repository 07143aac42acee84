import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"

const KEY = "codeSystemDefaultProject"
const TIMEOUT_MS = 8000
/** A cloud that has not answered is not waited for again before. */
const RETRY_MS = 30_000

const logger = getLogger("CodeLocal")

/**
 * The cloud's project for sessions that have none. Every list on this machine needs its id, so the cloud is
 * asked once in a run, and what it said last counts until it answers.
 */
export class SystemDefaultProject {
  readonly #settings: Pick<SettingsStore, "deleteSetting" | "getSetting" | "setSetting">
  readonly #ask: () => Promise<string>
  #asked: Promise<string | null> | null = null

  constructor(
    settings: Pick<SettingsStore, "deleteSetting" | "getSetting" | "setSetting">,
    ask: () => Promise<string>
  ) {
    this.#settings = settings
    this.#ask = ask
  }

  /** Null while nobody knows it. */
  async readId(): Promise<string | null> {
    this.#asked ??= this.#startAsking()
    const known = this.#settings.getSetting(KEY)
    return typeof known === "string" ? known : this.#asked
  }

  /** Another account has another one. */
  forget(): void {
    this.#asked = null
    this.#settings.deleteSetting(KEY)
  }

  #startAsking(): Promise<string | null> {
    const asked: Promise<string | null> = withTimeout(TIMEOUT_MS, this.#ask()).then(
      (id) => {
        if (this.#asked === asked) this.#settings.setSetting(KEY, id)
        return id
      },
      (error: unknown) => {
        logger.info("Local sessions with no project are left out for now", { error })
        const askAgain = (): void => {
          if (this.#asked === asked) this.#asked = null
        }
        setTimeout(askAgain, RETRY_MS).unref()
        return null
      }
    )
    return asked
  }
}
