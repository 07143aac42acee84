import { Cause, Effect, Exit, Layer, Logger } from "effect"
import { expect, it } from "vitest"
import { ApiRequestError, ApiSessionExpired, type ApiError } from "../service-client/ApiError.ts"
import { ServiceClient } from "../service-client/ServiceClient.ts"
import { readFeatureFlagOverrides } from "./featureFlagOverrides.ts"
import { OrganizationFlags } from "./OrganizationFlags.ts"

it.each([
  { raw: undefined, reading: { type: "none" } },
  { raw: "", reading: { type: "none" } },
  { raw: "[]", reading: { type: "invalid" } },
  { raw: "null", reading: { type: "invalid" } },
  { raw: "{", reading: { type: "invalid" } },
  { raw: "{}", reading: { type: "applied" } },
  {
    raw: '{"cmdk_omnibar":false,"optimus_prime":"yes","toString":true,"__proto__":true}',
    reading: {
      type: "applied",
      overrides: { cmdk_omnibar: false },
      rejected: ["optimus_prime", "toString", "__proto__"]
    }
  },
  {
    raw: '{"cmdk_omnibar":false}',
    isDevelopmentEnvironment: false,
    reading: { type: "ignored_outside_development" }
  }
])("reads the overrides $raw", ({ raw, isDevelopmentEnvironment = true, reading }) => {
  expect(readFeatureFlagOverrides({ raw, isDevelopmentEnvironment })).toEqual({
    overrides: {},
    rejected: [],
    ...reading
  })
})

/** Reads flags of an organization with two of them, or of a service that fails. */
function read<Value, Failure>(
  ask: (flags: typeof OrganizationFlags.Service) => Effect.Effect<Value, Failure>,
  failure?: ApiError
) {
  const questions: string[] = []
  const featureFlags = { cmdk_omnibar: true, unread_notifications: "sse" }
  const service = Layer.mock(ServiceClient, {
    query: (path) => {
      questions.push(path)
      const answer = failure
        ? Effect.fail(failure)
        : Effect.succeed({ organization: { featureFlags } })
      return Effect.andThen(Effect.yieldNow, answer)
    }
  })
  const layers = OrganizationFlags.layer({ cmdk_omnibar: false }).pipe(Layer.provide(service))
  return Effect.flatMap(OrganizationFlags, ask)
    .pipe(Effect.provide([layers, Logger.layer([])]), Effect.runPromiseExit)
    .then((exit) => ({ exit, questions }))
}

it("reads flags that are asked for together from one answer, with what counts on this machine", async () => {
  const flags = ["cmdk_omnibar", "unread_notifications", "optimus_prime"] as const
  const { exit, questions } = await read(({ readOrganizationFlag }) =>
    Effect.all(flags.map(readOrganizationFlag), { concurrency: "unbounded" })
  )
  expect(exit).toEqual(Exit.succeed([false, "sse", undefined]))
  expect(questions).toEqual(["user.session"])
})

it.each([
  { failure: new ApiSessionExpired(), message: "Desktop is signed out" },
  {
    failure: new ApiRequestError({ cause: null, status: 503 }),
    message: "Wendle answered with HTTP 503"
  },
  { failure: new ApiRequestError({ cause: null }), message: "Wendle did not answer" }
])("says why a flag cannot be read: $message", async ({ failure, message }) => {
  const { exit } = await read(
    ({ readOrganizationFlag }) => readOrganizationFlag("optimus_prime"),
    failure
  )
  const error = Exit.isFailure(exit) ? Cause.squash(exit.cause) : null
  expect(error).toMatchObject({ flag: "optimus_prime", cause: { message } })
})
