import { Data, Effect, Schedule } from "effect"
import type { DesktopAuthSession } from "../state/DesktopAuthState.ts"

export class SessionExpired extends Data.TaggedError("SessionExpired") {}
/** The service cannot say now whether the session holds. */
export class SettingsUnavailable extends Data.TaggedError("SettingsUnavailable") {}
/** The organization is served elsewhere. */
export class OrganizationUnreachable extends Data.TaggedError("OrganizationUnreachable") {}
/** The session is good, but not for this. */
export class SessionRefused extends Data.TaggedError("SessionRefused") {}

export type LoadFailure =
  | SessionExpired
  | SettingsUnavailable
  | OrganizationUnreachable
  | SessionRefused

const SETTLED_POLL_RETRY_DELAY = "10 seconds"
const SETTLED_POLL_RETRIES = 2

const pollDelayMs = 5 * 60 * 1000

/** Spread, so that all apps that start in the morning do not ask together all day. */
const nextPollDelay = (): number => pollDelayMs * (0.9 + 0.2 * Math.random())

/** Asks now and then whether a session still holds, so that its user learns it before losing work. */
export const makePollLoop = (handleExpiry: (version: number) => Effect.Effect<void>) =>
  Effect.fnUntraced(function* (
    session: DesktopAuthSession,
    load: Effect.Effect<void, LoadFailure>
  ) {
    const loadOrStop = load.pipe(
      Effect.retry({
        schedule: Schedule.spaced(SETTLED_POLL_RETRY_DELAY),
        times: SETTLED_POLL_RETRIES,
        while: ({ _tag }) => _tag === "SettingsUnavailable"
      }),
      Effect.as(true),
      Effect.catchTags({
        SettingsUnavailable: () => Effect.succeed(true),
        SessionExpired: () => Effect.as(handleExpiry(session.version), false),
        OrganizationUnreachable: () => Effect.succeed(false),
        SessionRefused: () => Effect.succeed(false)
      })
    )
    let goesOn = true
    while (goesOn) {
      yield* Effect.sleep(nextPollDelay())
      goesOn = yield* loadOrStop
    }
  })
