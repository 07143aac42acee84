/*
 * Runs the poll loop on a test clock against a load that gives the same result every time. Each
 * case checks whether asking continues after the first round and which session versions were
 * reported as expired.
 */
import { expect, it } from "@effect/vitest"
import { Effect } from "effect"
import { TestClock } from "effect/testing"
import {
  makePollLoop,
  OrganizationUnreachable,
  SessionExpired,
  SettingsUnavailable,
  type LoadFailure
} from "./makePollLoop.ts"

const session = { version: 7, method: "ory", token: "" } as const

it.effect.each<{ when: string; failure?: LoadFailure; asksOn: boolean; expired: number[] }>([
  { when: "the session holds", asksOn: true, expired: [] },
  {
    when: "the service is down",
    failure: new SettingsUnavailable(),
    asksOn: true,
    expired: []
  },
  {
    when: "the organization has moved",
    failure: new OrganizationUnreachable(),
    asksOn: false,
    expired: []
  },
  { when: "the session has ended", failure: new SessionExpired(), asksOn: false, expired: [7] }
])("when $when", ({ failure, asksOn, expired }) =>
  Effect.gen(function* () {
    let asked = 0
    const ended: number[] = []
    // Suspended so that every run counts, retries included.
    const load = Effect.suspend(() => {
      asked++
      return failure ? Effect.fail(failure) : Effect.void
    })
    const poll = makePollLoop((version) => Effect.sync(() => void ended.push(version)))
    yield* Effect.forkScoped(poll(session, load))
    // The first wait is at most 5.5 minutes and two retries add 20 seconds, so one round is surely
    // over by now.
    yield* TestClock.adjust("10 minutes")
    const askedBefore = asked
    yield* TestClock.adjust("1 hour")
    expect({ asksOn: asked > askedBefore, expired: ended }).toEqual({ asksOn, expired })
  })
)
