import type { Mutation } from "@tanstack/react-query"
import { createBudgets, resolveBudget } from "#shared/desktop/telemetry/index.ts"
import type { Reporting } from "#shared/desktop/telemetry/reportingRpcs.ts"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { scrubReport } from "#shared/helpers/redaction/index.ts"
import { getDesktopAPI } from "../../../base/desktop-api/index.ts"
import { ipc } from "../../../base/rpc/index.ts"
import {
  createPerfMarksSink,
  createSentrySink,
  type RecordSink,
  type TelemetryReport
} from "../../../base/telemetry/index.ts"
import {
  allowAnalytics,
  eventClient,
  queryClient,
  sendAnalytics
} from "../../../service/query/index.ts"
import { openReporter, type PageReporter } from "./openReporter.ts"

interface UsageEvent {
  readonly name: string
  readonly properties: TelemetryFields
}

/** More usage events than these wait for no answer of the organization. */
const maxWaiting = 100

const perfMarks = createPerfMarksSink()

/**
 * What leaves the page for others than this machine's log: reports and figures for the reporter, usage events for
 * the service. The main process asks once more before it lets an envelope go.
 */
export class PageReporting {
  /** Where figures go at the moment. */
  recordSinks: readonly RecordSink[] = [perfMarks]
  #state: Reporting
  #reporter: PageReporter | null = null
  #waiting: UsageEvent[] = []
  #isHeld = false

  constructor(state: Reporting) {
    this.#state = state
    this.#openReporter()
    this.#allowViews()
  }

  readonly follow = (state: Reporting): void => {
    const isOtherAccount = state.era !== this.#state.era
    this.#state = state
    this.#allowViews()
    const { policy } = state
    if (isOtherAccount) {
      this.#waiting = []
      this.#closeReporter()
      this.#openReporter()
    } else if (policy === "disabled") this.#closeReporter()
    if (policy === "pending") return
    const events = this.#waiting.splice(0)
    if (policy === "enabled") events.forEach(sendEvent)
  }

  /** On its way to another account the page belongs to none: what fails then is told to nobody. */
  readonly hold = (isHeld: boolean): void => {
    this.#isHeld = isHeld
    this.#allowViews()
  }

  /** Nobody waits for events of the account before. */
  readonly forgetEvents = (): void => {
    const mutations = queryClient.getMutationCache()
    for (const mutation of mutations.findAll({ predicate: isEvent })) mutations.remove(mutation)
  }

  readonly report = (report: TelemetryReport): void => {
    if (!this.#isHeld && !isOfConnection(report)) this.#reporter?.report(report)
  }

  readonly track = (name: string, properties: TelemetryFields): void => {
    const event = { name, properties }
    const { policy } = this.#state
    if (this.#isHeld) return
    if (policy === "enabled") sendEvent(event)
    else if (policy === "pending" && this.#waiting.length < maxWaiting) this.#waiting.push(event)
  }

  /** Some of them tell the service themselves. */
  #allowViews(): void {
    allowAnalytics(!this.#isHeld && this.#state.policy === "enabled")
  }

  #openReporter(): void {
    const { era, budgets, hasReporter, policy } = this.#state
    const desktop = getDesktopAPI()
    if (!desktop || !hasReporter || policy === "disabled") return
    const { version: release, isDev } = desktop
    // What it still gathers when the account changes arrives under the old number, and counts no more.
    const send = (envelope: Uint8Array<ArrayBuffer>): void =>
      void ipc.command("telemetry.send", { era, envelope }).catch(() => {})
    this.#reporter = openReporter({ release, isDev, send })
    const pageBudgets = createBudgets((name) => resolveBudget("page", name, budgets))
    this.recordSinks = [perfMarks, createSentrySink(this.#reporter.sdk, pageBudgets)]
  }

  #closeReporter(): void {
    this.#reporter?.close()
    this.#reporter = null
    this.recordSinks = [perfMarks]
  }
}

function sendEvent({ name, properties }: UsageEvent): void {
  sendAnalytics(
    { queryClient, client: eventClient },
    "sendEventToDatalake",
    scrubReport({ name, properties: { ...properties } }),
    { keepalive: document.visibilityState === "hidden" }
  )
}

const isEvent = ({ options: { mutationKey } }: Mutation): boolean =>
  Array.isArray(mutationKey?.[0]) && mutationKey[0][0] === "event"

/** Somebody who was offline is no news. */
function isOfConnection({ level, fields }: TelemetryReport): boolean {
  const { cause } = fields as { readonly cause?: { readonly message: string } }
  return (
    level === "warning" && /failed to fetch|fetch failed|network ?error/i.test(cause?.message ?? "")
  )
}
