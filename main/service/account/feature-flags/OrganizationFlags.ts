import { Context, Data, Effect, Layer } from "effect"
import { applyFeatureFlagOverrides } from "#shared/service/feature-flags/applyFeatureFlagOverrides.ts"
import {
  FLAG_SCHEMAS,
  type FeatureFlag,
  type FlagValue
} from "#shared/service/feature-flags/flagSchemas.ts"
import type { FeatureFlags } from "#shared/service/session.ts"
import { ApiSessionExpired, type ApiError } from "../service-client/ApiError.ts"
import { ServiceClient } from "../service-client/ServiceClient.ts"
import { toEffectClient } from "../service-client/toEffectClient.ts"

export class OrganizationFlagUnreadable extends Data.TaggedError("OrganizationFlagUnreadable")<{
  readonly flag: string
  readonly cause: Error
}> {}

/** The feature flags of the organization that is open, as this process reads them. */
export class OrganizationFlags extends Context.Service<
  OrganizationFlags,
  {
    /** Undefined when the organization has no such flag, or one that means something else. */
    readonly readOrganizationFlag: <Flag extends FeatureFlag>(
      flag: Flag
    ) => Effect.Effect<FlagValue<Flag> | undefined, OrganizationFlagUnreadable>
    /** Who reads from now on gets no answer that was on its way to the previous account. */
    readonly forget: Effect.Effect<void>
  }
>()("account/OrganizationFlags") {
  /** `overrides` holds what counts instead, on this machine. */
  static readonly layer = (overrides: FeatureFlags) =>
    Layer.effect(
      OrganizationFlags,
      Effect.gen(function* () {
        const { user } = toEffectClient(yield* ServiceClient)
        /** Several flags are often read at once, and all are in one answer. */
        let running: ReturnType<typeof user.session.query> | null = null

        const readUserSession = Effect.gen(function* () {
          if (running) return yield* running
          const answer = yield* Effect.cached(
            Effect.ensuring(
              user.session.query(),
              Effect.sync(() => {
                if (running === answer) running = null
              })
            )
          )
          running = answer
          return yield* answer
        })

        return OrganizationFlags.of({
          readOrganizationFlag: <Flag extends FeatureFlag>(flag: Flag) =>
            readUserSession.pipe(
              Effect.map(({ organization }) => {
                const flags = applyFeatureFlagOverrides(organization.featureFlags, overrides)
                return FLAG_SCHEMAS[flag].safeParse(flags[flag]).data as FlagValue<Flag> | undefined
              }),
              Effect.tapError(({ name: result }) =>
                Effect.logInfo("Could not read the user session for a feature flag", {
                  flag,
                  result
                })
              ),
              Effect.mapError(
                (error) => new OrganizationFlagUnreadable({ flag, cause: explain(error) })
              )
            ),
          forget: Effect.sync(() => {
            running = null
          })
        })
      })
    )
}

function explain(error: ApiError): Error {
  if (error instanceof ApiSessionExpired) return new Error("Desktop is signed out")
  const hasStatus = error.status !== undefined
  const message = hasStatus ? `Wendle answered with HTTP ${error.status}` : "Wendle did not answer"
  return new Error(message, { cause: error })
}
