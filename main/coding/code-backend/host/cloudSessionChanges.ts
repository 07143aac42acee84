import { Effect, Stream } from "effect"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { startCodeNotificationStreamDemand } from "./startCodeNotificationStreamDemand.ts"

/**
 * What changes among the cloud's sessions of whoever is signed in, if they ever code. `accounts` has
 * another value for each of them, and null for nobody.
 */
export const cloudSessionChanges = (
  accounts: Stream.Stream<string | null>,
  follow: (signal: AbortSignal) => AsyncIterable<CodeSession>
) =>
  Effect.map(startCodeNotificationStreamDemand, (hasOpenedCode) =>
    Stream.zipLatestWith(hasOpenedCode, accounts, (hasOpened, account) =>
      hasOpened ? account : null
    ).pipe(
      Stream.changes,
      Stream.switchMap((account) => (account === null ? Stream.empty : withSignal(follow)))
    )
  )

/** A producer that waits for its next event hears that nobody reads it any more. */
const withSignal = <Value>(follow: (signal: AbortSignal) => AsyncIterable<Value>) =>
  Stream.unwrap(
    Effect.acquireRelease(
      Effect.sync(() => new AbortController()),
      (end) => Effect.sync(() => end.abort())
    ).pipe(Effect.map(({ signal }) => Stream.fromAsyncIterable(follow(signal), (error) => error)))
  ).pipe(Stream.orDie)
