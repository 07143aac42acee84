import { Effect, Schedule, Stream } from "effect"
import { AuthService, ServiceClient, toEffectClient } from "../../service/account/index.ts"

/** Web pages of the service in use; null where it has none, and until it has told of them. */
export interface HelpLinks {
  readonly helpCenter: string | null
  readonly terms: string | null
}

/** Follows the service, for each organization may have one of its own. */
export const followHelpLinks = Effect.gen(function* () {
  const { client } = toEffectClient(yield* ServiceClient)
  const { accountChanges } = yield* AuthService
  let links: HelpLinks = { helpCenter: null, terms: null }
  const ask = Effect.map(client.env.query(), (env) => {
    links = { helpCenter: env.HELP_CENTER_URL, terms: env.TERMS_OF_SERVICE_URL }
  }).pipe(Effect.retry(Schedule.spaced("1 minute")))
  yield* Stream.concat(Stream.succeed(null), accountChanges).pipe(
    Stream.switchMap(() => Stream.fromEffect(ask)),
    Stream.runDrain,
    Effect.forkScoped
  )
  return () => links
})
