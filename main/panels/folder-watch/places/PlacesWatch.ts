import { watch, type FSWatcher } from "node:fs"
import { basename } from "node:path"
import { matchesFilename } from "./matchesFilename.ts"
import { sameWatchTargets, type WatchTarget } from "./WatchTarget.ts"

/** For places that the system does not watch for us. */
const LOOK_INTERVAL_MS = 2000
/** Folders that are replaced again and again get another turn. */
const MAX_ROUNDS = 5

/** Watches a few folders, each by itself. Watches are limited, so only those that somebody looks at. */
export class PlacesWatch {
  readonly #tell: () => void
  /** Null when they have to be watched anew. */
  #targets: readonly WatchTarget[] | null = null
  #watchers: readonly FSWatcher[] = []
  #looking: NodeJS.Timeout | undefined

  constructor(tell: () => void) {
    this.#tell = tell
  }

  /** Whoever reads after this misses no change. */
  async renew(findTargets: () => Promise<readonly WatchTarget[]>): Promise<void> {
    for (let round = 0; round < MAX_ROUNDS; round += 1) {
      // A folder can be replaced between the look at it and its watch: then the next round sees it.
      const targets = await findTargets()
      if (this.#targets && sameWatchTargets(this.#targets, targets)) return
      this.#watch(targets)
    }
    this.#tell()
  }

  close(): void {
    for (const watcher of this.#watchers) watcher.close()
    this.#watchers = []
    clearInterval(this.#looking)
  }

  #watch(targets: readonly WatchTarget[]): void {
    this.close()
    this.#targets = targets
    this.#watchers = targets.map((target) => this.#open(target)).filter((opened) => opened !== null)
    if (this.#watchers.length === targets.length && targets.length > 0) return
    this.#looking = setInterval(this.#tell, LOOK_INTERVAL_MS).unref()
  }

  #open({ path, names }: WatchTarget): FSWatcher | null {
    const ownName = basename(path)
    try {
      const watcher = watch(path, { persistent: false }, (_event, filename) => {
        // With its own name a folder tells that it has gone. The next one may get the same number.
        if (filename === ownName) this.#targets = null
        if (filename === ownName || matchesFilename(names, filename)) this.#tell()
      })
      return watcher.on("error", this.#tell)
    } catch {
      // It went away, or no watches are left.
      return null
    }
  }
}
