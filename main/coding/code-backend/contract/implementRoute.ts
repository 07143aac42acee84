/*
 * Turns one route into a tRPC procedure that is answered by a resolver, which can ask the same
 * route in the cloud through `callCloud`. On the way out, ids of local projects become those of
 * the cloud, and on the way back the reverse. Queries and mutations share `answer`, which waits
 * for a single result; subscriptions go through `followCloud`, which turns callbacks into an async
 * generator. Refusals of the cloud become procedure errors on both ways, and the route's schemas
 * check the input before the resolver and the output after it.
 */
import { tracked, type TrackedEnvelope } from "@trpc/server"
import { observable, observableToAsyncIterable, type Unsubscribable } from "@trpc/server/observable"
import type { TrackedEvent } from "#shared/service/ContractRouter.ts"
import type { ServiceRoute } from "#shared/service/route.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import { besideOthers } from "../../../service/code-cloud-cache/index.ts"
import { toProcedureError } from "../errors/toProcedureError.ts"
import { cloudErrorToProcedureError, cloudProcedureErrorLog } from "./cloudCalls.ts"
import { cloudProjectIds } from "./cloudProjectIds.ts"
import { codeProcedure } from "./codeProcedure.ts"
import type { CodeRequestContext } from "./CodeRequestContext.ts"
import { localCodeInTime } from "./localCodeInTime.ts"
import type { AnswerOf, InputOf } from "./operations.ts"
import { namesProject, renamed } from "./renamed.ts"
import { trackedSubscriptionOutput } from "./trackedSubscriptionOutput.ts"

const logger = getLogger("code-procedures")

interface Call<Route extends ServiceRoute> {
  readonly ctx: CodeRequestContext
  readonly input: InputOf<Route>
}

/** Answers a query or a change, here or with what the cloud says. */
export type CallResolver<Route extends ServiceRoute> = (
  call: Call<Route> & {
    /**
     * Without an input it passes on what the page has sent, also what is unknown here. A query waits for a
     * silent cloud only until `others` have something to show.
     */
    readonly callCloud: (
      input?: InputOf<Route>,
      others?: Promise<unknown>
    ) => Promise<AnswerOf<Route>>
    /**
     * What the page has sent before the schema dropped anything, as `codeProcedure` puts it into
     * the context.
     */
    readonly rawInput: unknown
  }
) => Promise<AnswerOf<Route>>

export type StreamResolver<Route extends ServiceRoute> = (
  call: Call<Route> & { readonly callCloud: (input?: InputOf<Route>) => CodeEvents<Route> }
) => CodeEvents<Route>

export type CodeEvents<Route extends ServiceRoute> = AsyncIterable<TrackedEnvelope<AnswerOf<Route>>>

export interface CloudCallOptions {
  readonly context: { readonly headers: CodeRequestContext["forwardedHeaders"] }
  /**
   * Left out for mutations, which are not to be cancelled with the page.
   */
  readonly signal?: AbortSignal
}

/** The same route in the cloud. It has the one method that fits its kind. */
export interface CloudProcedure {
  query(input: unknown, options: CloudCallOptions): Promise<unknown>
  mutate(input: unknown, options: CloudCallOptions): Promise<unknown>
  subscribe(
    input: unknown,
    options: CloudCallOptions & {
      readonly onData: (event: TrackedEvent<unknown>) => void
      readonly onComplete: () => void
      readonly onError: (error: unknown) => void
      readonly onConnectionStateChange: (state: { readonly error: unknown }) => void
    }
  ): Unsubscribable
}

export const implementCodeQuery = <Route extends ServiceRoute>(
  route: Route,
  cloudProcedure: CloudProcedure,
  resolve: CallResolver<Route>
) =>
  codeProcedure
    .input(route.input)
    .output(route.output)
    .query(({ ctx, input, path }) => {
      // The page's signal goes along, so a query is given up once nobody waits for it.
      const ask = (cloudInput: unknown, others?: Promise<unknown>) =>
        cloudProcedure.query(cloudInput, { ...cloudCallOptions(ctx, others), signal: ctx.signal })
      return answer(resolve, { ctx, input, path, type: "query", ask })
    })

export const implementCodeMutation = <Route extends ServiceRoute>(
  route: Route,
  cloudProcedure: CloudProcedure,
  resolve: CallResolver<Route>
) =>
  codeProcedure
    .input(route.input)
    .output(route.output)
    .mutation(({ ctx, input, path }) => {
      // A change goes through, also when its page has gone.
      const ask = (cloudInput: unknown) => cloudProcedure.mutate(cloudInput, cloudCallOptions(ctx))
      return answer(resolve, { ctx, input, path, type: "mutation", ask })
    })

export const implementCodeSubscription = <Route extends ServiceRoute>(
  route: Route,
  cloudProcedure: CloudProcedure,
  resolve: StreamResolver<Route>
) =>
  codeProcedure
    .input(route.input)
    .output(trackedSubscriptionOutput(route.output))
    .subscription(({ ctx, input }) => {
      // `followCloud` is a generator: the cloud is not asked before somebody reads the events.
      const callCloud = (cloudInput: unknown = ctx.rawInput) =>
        followCloud(cloudProcedure, cloudInput, ctx) as CodeEvents<Route>
      return withKnownErrors(resolve({ callCloud, ctx, input: input as InputOf<Route> }))
    })

interface CallDetails {
  readonly ctx: CodeRequestContext & { readonly rawInput: unknown }
  readonly input: unknown
  readonly path: string
  readonly type: "query" | "mutation"
  /**
   * Only the `ask` of a query makes use of `others`; the one of a mutation ignores it.
   */
  readonly ask: (cloudInput: unknown, others?: Promise<unknown>) => Promise<unknown>
}

function answer<Route extends ServiceRoute>(
  resolve: CallResolver<Route>,
  { ctx, input, path, type, ask }: CallDetails
): Promise<AnswerOf<Route>> {
  const { rawInput } = ctx
  // The default also applies to an explicit undefined, so `callCloud(undefined, others)` sends the
  // raw input and still passes `others` on.
  async function callCloud(
    cloudInput: unknown = rawInput,
    others?: Promise<unknown>
  ): Promise<AnswerOf<Route>> {
    // Which projects belong together is known once the runtime has started.
    if (namesProject(cloudInput) && !ctx.localCodeProvider.getRunningBackend()) {
      // The result is not used, since `projectIds` asks for the running backend itself. If the
      // runtime is not there in time, the call goes on with the ids known last.
      await localCodeInTime(ctx)
    }
    // Both directions come from one snapshot, so an id that was translated for the question is
    // translated back in the answer even if the list changes meanwhile.
    const { toCloud, fromCloud } = await projectIds(ctx)
    try {
      // For a project "local" that is "cloud" over there, the cloud is asked about "cloud" and the
      // page reads "local". An id without a counterpart passes unchanged both ways.
      return renamed(await ask(renamed(cloudInput, toCloud), others), fromCloud) as AnswerOf<Route>
    } catch (error) {
      const failure = cloudErrorToProcedureError(error)
      // After the page has gone, a failure is still thrown but no longer logged, as the abort
      // itself may have caused it.
      if (!ctx.signal.aborted) {
        const options = { fallbackCode: failure.code, path, type }
        logger.warn("The cloud refused a call", cloudProcedureErrorLog(error, options))
      }
      throw failure
    }
  }
  return resolve({ callCloud, ctx, input: input as InputOf<Route>, rawInput })
}

/**
 * Looked up for each call, because the backend may start or stop while the router lives on.
 */
const projectIds = ({ localCodeProvider }: CodeRequestContext) =>
  cloudProjectIds(localCodeProvider.getRunningBackend())

export const cloudCallOptions = (
  { forwardedHeaders }: Pick<CodeRequestContext, "forwardedHeaders">,
  others?: Promise<unknown>
): CloudCallOptions => ({
  context: { headers: forwardedHeaders, ...(others && besideOthers(others)) }
})

async function* followCloud(
  cloudProcedure: CloudProcedure,
  input: unknown,
  ctx: CodeRequestContext
): AsyncGenerator<TrackedEnvelope<unknown>, void> {
  // The input is sent once, so one lookup is enough for this direction.
  const { toCloud } = await projectIds(ctx)
  const events = observable<TrackedEvent<unknown>, Error>((observer) => {
    const fail = (error: unknown): void => observer.error(cloudErrorToProcedureError(error))
    const subscription = cloudProcedure.subscribe(renamed(input, toCloud), {
      ...cloudCallOptions(ctx),
      onData: (event) => observer.next(event),
      onComplete: () => observer.complete(),
      onError: fail,
      // It would try again for ever and tell nobody. So the page does that, and knows how things are.
      onConnectionStateChange({ error }) {
        // Ending the observable runs its teardown, which unsubscribes and so stops the library's
        // own attempts. States without an error, such as a first connection, pass without effect.
        if (error) fail(error)
      }
    })
    // Runs when the reader stops, when the signal aborts and when the stream has ended, so no
    // subscription outlives its reader.
    return () => subscription.unsubscribe()
  })
  for await (const { id, data } of observableToAsyncIterable(events, ctx.signal)) {
    // Looked up again for each event: a project may get its counterpart in the cloud while the
    // stream is open.
    const { fromCloud } = await projectIds(ctx)
    yield tracked(id, renamed(data, fromCloud))
  }
}

/**
 * A stream fails while it is being read, when the middleware of `codeProcedure` has long returned
 * its result. So errors have to be translated here; those without a translation are thrown as they
 * are.
 */
async function* withKnownErrors<Event>(events: AsyncIterable<Event>): AsyncGenerator<Event, void> {
  try {
    yield* events
  } catch (error) {
    throw toProcedureError(error) ?? error
  }
}
