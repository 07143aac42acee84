import { Effect, Queue, Stream } from "effect"
import { getLogger } from "../../../base/telemetry/index.ts"
import { waitAtMost } from "../../../base/waits/index.ts"

/** A module that hangs must not hold the session's move. */
const TAKEN_TIMEOUT_MS = 5000

const logger = getLogger("modules")

interface SessionFolder {
  readonly followers: Set<FolderFollower>
  last?: { readonly cwd: string; readonly taken: Promise<void> }
}

/** Tells the modules of a session where it works from now on. */
export class SessionFolders {
  readonly #sessions = new Map<string, SessionFolder>()

  /** Settles once everybody who follows has taken the folder. */
  tell(codeSessionId: string, cwd: string): Promise<void> {
    const session = this.#sessionOf(codeSessionId)
    // Several tell of the same move.
    if (session.last?.cwd !== cwd) {
      const taken = Promise.all(Array.from(session.followers, (follower) => follower.offer(cwd)))
      session.last = { cwd, taken: takenInTime(taken) }
    }
    return session.last.taken
  }

  /** Begins with the last folder that was told of, if any: it may be news to who comes late. */
  watch(codeSessionId: string): Stream.Stream<string> {
    const follow = Effect.sync(() => {
      const { followers, last } = this.#sessionOf(codeSessionId)
      const follower = new FolderFollower()
      if (last) void follower.offer(last.cwd)
      followers.add(follower)
      return follower
    })
    const leave = (follower: FolderFollower) =>
      Effect.sync(() => {
        this.#sessions.get(codeSessionId)?.followers.delete(follower)
        follower.leave()
      })
    return Stream.unwrap(
      Effect.map(Effect.acquireRelease(follow, leave), ({ next }) => Stream.fromEffectRepeat(next))
    )
  }

  forget(codeSessionId: string): void {
    this.#sessions.delete(codeSessionId)
  }

  forgetAll(): void {
    this.#sessions.clear()
  }

  #sessionOf(codeSessionId: string): SessionFolder {
    const session = this.#sessions.get(codeSessionId) ?? { followers: new Set() }
    this.#sessions.set(codeSessionId, session)
    return session
  }
}

/** Whoever asks for the next folder has taken the one before. */
class FolderFollower {
  readonly #folders = Effect.runSync(Queue.unbounded<string>())
  /** Those who wait, in the order of the folders. */
  readonly #waiting: (() => void)[] = []
  #isTaking = false

  readonly next = Effect.suspend(() => {
    if (this.#isTaking) this.#waiting.shift()?.()
    this.#isTaking = false
    return Effect.tap(Queue.take(this.#folders), () =>
      Effect.sync(() => {
        this.#isTaking = true
      })
    )
  })

  offer(cwd: string): Promise<void> {
    Queue.offerUnsafe(this.#folders, cwd)
    return new Promise((resolve) => this.#waiting.push(resolve))
  }

  leave(): void {
    for (const resolve of this.#waiting) resolve()
  }
}

async function takenInTime(taken: Promise<unknown>): Promise<void> {
  if (await waitAtMost(TAKEN_TIMEOUT_MS, taken)) return
  logger.warn("A module did not follow its session in time")
}
