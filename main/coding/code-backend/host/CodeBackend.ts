import { getLogger } from "../../../base/telemetry/index.ts"
import {
  createLocalCodeProvider,
  type LocalCodeBackendProvider
} from "../local/provider/createLocalCodeProvider.ts"
import type { RunningAppServerCodeBackend } from "../local/RunningAppServerCodeBackend.ts"
import type { StorageUpdate } from "../local/storage/AppServerStorage.ts"

const logger = getLogger("CodeLocal")

export interface CodeBackendOptions {
  readonly spawn: (
    onSpawning: (kill: () => void) => void
  ) => Promise<RunningAppServerCodeBackend | null>
  /** Somebody is signed in, and their organization lets them code here. */
  readonly isAllowed: () => Promise<boolean>
}

/** Coding on this machine, as the rest of the app drives it. Another service address gets another one. */
export class CodeBackend {
  readonly provider: LocalCodeBackendProvider<RunningAppServerCodeBackend>
  readonly #isAllowed: () => Promise<boolean>

  constructor({ spawn, isAllowed }: CodeBackendOptions) {
    this.#isAllowed = isAllowed
    this.provider = createLocalCodeProvider({
      spawn,
      canStart: isAllowed,
      settingsChanged: () => this.settingsChanged()
    })
    this.provider.followRunningBackend((running) => {
      // What was allowed when its start began may be forbidden by now.
      if (!running) return
      this.settingsChanged().catch((error: unknown) =>
        logger.warn("Settings were not applied to coding", { error })
      )
    })
  }

  /** Starts the runtime, and opens a session where the last one was begun. */
  async prewarm(): Promise<void> {
    const backend = await this.provider.getOrStart()
    if (!backend) return
    const { items } = await backend.catalogue.storedSessions({ orderBy: "bumped", limit: 1 })
    const stamps = await backend.projects.projectStamps()
    const projectId = stamps?.projectIdOf(items[0]?.project)
    if (projectId !== undefined) backend.spares.warm(projectId)
  }

  /** What is no longer allowed stops, once nothing works any more. */
  async settingsChanged(): Promise<void> {
    const running = this.provider.getRunningBackend()
    if (!running || (await this.#isAllowed())) return
    if (running.hasActiveTurn()) this.provider.scheduleStopOnceIdle(running)
    else await this.provider.stop()
  }

  followStorage(listener: (update: StorageUpdate) => void): () => void {
    let stop: (() => void) | undefined
    const stopFollowing = this.provider.followRunningBackend((backend) => {
      stop?.()
      stop = backend?.storage.follow(listener)
    })
    return () => {
      stopFollowing()
      stop?.()
    }
  }

  hasActiveLocalTurn(): boolean {
    return this.provider.getRunningBackend()?.hasActiveTurn() ?? false
  }

  async readLocalTurnsInFlight() {
    return this.provider.getRunningBackend()?.readTurnsInFlight()
  }
}
