/*
 * Starts reporting for the main process and lets one gate decide over usage events, envelopes and
 * the reporter. Two fibers run side by side: one takes each monitoring answer and moves the gate,
 * the other waits for the first page, loads the reporter's library, opens the outbox and installs
 * the event sink. They share the gate, the state that pages subscribe to, and the outbox and
 * reporter, which stay null until they are opened. Envelopes from pages come in through the
 * service and go to that same outbox.
 */
import { Context, Deferred, Effect, Layer, Schedule, Stream, SubscriptionRef } from "effect"
import { join } from "node:path"
import type { Reporting as ReportingState } from "#shared/desktop/telemetry/reportingRpcs.ts"
import { scrubReport } from "#shared/helpers/redaction/index.ts"
import { DesktopApp, listen } from "../../base/app/index.ts"
import {
  handleUncaughtExceptions,
  installEventSink,
  recordMainGauge
} from "../../base/telemetry/index.ts"
import { ServiceClient, toEffectClient } from "../../service/account/index.ts"
import { monitoringAnswers, type MonitoringAnswer } from "../server-settings/index.ts"
import { installedDownload, MainWindow, waitForFirstPage } from "../shell/index.ts"
import { followPageCrashes } from "./crashes/followPageCrashes.ts"
import { ExternalMonitoring } from "./ExternalMonitoring.ts"
import type { Reporter } from "./initSentry.ts"
import { envelopeUrl } from "./outbox/envelopeUrl.ts"
import type { Outbox } from "./outbox/Outbox.ts"
import { UsageEvents } from "./UsageEvents.ts"

export interface ReportingOptions {
  /** Of the reporter's service. Without one there is no reporter, and all else works the same. */
  readonly reporterAddress: string | null
  readonly budgets: ReportingState["budgets"]
}

/** What pages send is small; whatever is larger is a fault. */
const largestEnvelope = 1_000_000
const memoryEvery = "5 minutes"

/** Decides what may leave this machine about the app, and sends it. */
export class Reporting extends Context.Service<
  Reporting,
  {
    /** Begins when it is known whether there is a reporter. */
    readonly changes: Stream.Stream<ReportingState>
    /** Takes a page's envelope, if it was made under the account of now. */
    readonly send: (era: number, envelope: Uint8Array) => void
  }
>()("reporting/Reporting") {
  static readonly layer = ({ reporterAddress, budgets }: ReportingOptions) =>
    Layer.effect(
      Reporting,
      Effect.gen(function* () {
        const app = yield* DesktopApp
        const { window } = (yield* MainWindow).mainWindowState
        const untilFirstPage = waitForFirstPage(window)
        const { event } = toEffectClient(yield* ServiceClient)
        const runFork = Effect.runForkWith(yield* Effect.context())
        const folder = join(app.paths.userData, "reports")
        const monitoring = new ExternalMonitoring({
          queue: join(folder, "queue"),
          optedOutMarker: join(folder, "opted-out"),
          crashDumps: app.paths.crashDumps
        })
        const { gate } = monitoring
        const events = new UsageEvents(gate, (usage) => {
          // Usage events are handed over by a plain callback, so the call is forked with the
          // layer's context. A failed call is ignored and the event is lost, not tried again.
          runFork(Effect.ignore(event.sendEventToDatalake.mutate(scrubReport(usage))))
        })
        // Era 0 is the starting point: a first answer that also carries era 0 doesn't count as a
        // change of account.
        const state = yield* SubscriptionRef.make<ReportingState>({
          policy: gate.policy(),
          era: 0,
          hasReporter: false,
          budgets
        })
        const isOpen = yield* Deferred.make<void>()
        // Both are set at most once, by the opening fiber. While they are null, envelopes,
        // captures and navigations are dropped without an error.
        let outbox: Outbox | null = null
        let reporter: Reporter | null = null

        // The order matters. On a new era, what waits is forgotten before the gate moves: with
        // three events waiting under era 0, a yes for era 1 finds none left to send. The other way
        // round, that yes would release the former account's events.
        const follow = Effect.fnUntraced(function* ({ era, isAllowed }: MonitoringAnswer) {
          if (era !== SubscriptionRef.getUnsafe(state).era) {
            monitoring.changeAccount()
            events.forget()
          }
          monitoring.applyExternalMonitoringPolicy(isAllowed)
          events.settle()
          // The policy is read from the gate and not from the answer, because the gate stays
          // disabled after a no even if a later answer is yes.
          yield* SubscriptionRef.update(state, (now) => ({ ...now, era, policy: gate.policy() }))
        })

        const open = Effect.gen(function* () {
          yield* Effect.promise(untilFirstPage)
          // Loading it takes a while, and the windows stand by now.
          const library = reporterAddress
            ? yield* Effect.promise(() => import("./initSentry.ts"))
            : null
          // Meanwhile the answer may have been no.
          if (library && reporterAddress && gate.canStore()) {
            // A pending policy is enough to get here, so envelopes can be gathered before there is
            // an answer. The outbox has to exist first, since the reporter hands its envelopes to
            // it.
            const opened = monitoring.openOutbox({
              url: envelopeUrl(reporterAddress),
              fetch: (url, init) => app.session.fetch(url, init)
            })
            outbox = opened
            reporter = library.initSentry({
              address: reporterAddress,
              release: app.version,
              isPackaged: app.isPackaged,
              installer: installedDownload(),
              budgets,
              send: (envelope) => opened.add(envelope)
            })
            monitoring.useReporter(reporter)
            yield* SubscriptionRef.update(state, (now) => ({ ...now, hasReporter: true }))
          }
          // Runs without a reporter too, or subscribers would wait forever. It comes after the
          // update, so their first value already tells whether there is one.
          yield* Deferred.succeed(isOpen, undefined)
          yield* Effect.acquireRelease(
            Effect.sync(() =>
              installEventSink({
                capture: (message, details) => reporter?.capture(message, details),
                captureFatal: (error) => reporter?.captureFatal(error),
                gauge: (name, value, options) => reporter?.gauge(name, value, options),
                // Needs no reporter: usage events go to the service by their own way.
                track: (name, properties) => events.add({ name, properties })
              })
            ),
            (stop) => Effect.sync(stop)
          )
          yield* Effect.repeat(measureMemory(app), Schedule.spaced(memoryEvery))
        })

        yield* Effect.acquireRelease(Effect.sync(handleUncaughtExceptions), (stop) =>
          Effect.sync(stop)
        )
        // Finalizers run in reverse order, so both fibers forked below have stopped before the
        // outbox closes, and the handler for uncaught exceptions goes last.
        yield* Effect.addFinalizer(() => Effect.promise(monitoring.close))
        yield* Effect.forkScoped(Stream.runForEach(monitoringAnswers, follow))
        yield* Effect.forkScoped(open)
        yield* followPageCrashes(window.page, app.paths.crashDumps)
        yield* listen(window.page, "did-navigate-in-page", (url) => reporter?.noteNavigation(url))

        return {
          changes: Stream.unwrap(Effect.as(Deferred.await(isOpen), SubscriptionRef.changes(state))),
          send(era, envelope) {
            // A page may still send what it made before the account changed; its era is then
            // behind, and the envelope is dropped.
            const isOfNow = era === SubscriptionRef.getUnsafe(state).era
            if (isOfNow && envelope.byteLength <= largestEnvelope) outbox?.add(envelope)
          }
        }
      })
    )
}

/** Of all processes together. */
const measureMemory = (app: DesktopApp["Service"]): Effect.Effect<void> =>
  Effect.promise(async () => {
    const processes = await app.listProcesses().catch(() => [])
    const kilobytes = processes.reduce((sum, { memoryKb }) => sum + memoryKb, 0)
    // A failed listing gives a sum of 0 and records nothing, so the gauge has a gap instead of a
    // false zero. 524288 kilobytes are recorded as 512.
    if (kilobytes > 0) recordMainGauge("app.memory", kilobytes / 1024, { unit: "megabyte" })
  })
