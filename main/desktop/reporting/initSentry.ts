import * as Sentry from "@sentry/node"
import { homedir } from "node:os"
import { createSurplusFilter } from "#shared/desktop/telemetry/index.ts"
import { scrubReport } from "#shared/helpers/redaction/index.ts"
import type { EventSink } from "../../base/telemetry/index.ts"
import { stripUrlQueryFromData } from "./events/scrubUrl.ts"
import { shouldDropEvent } from "./events/shouldDropEvent.ts"
import { makeMainMetrics, type MainBudgetOverrides } from "./mainMetrics.ts"

export interface ReporterOptions {
  /** Of the reporter's service, in its own form. */
  readonly address: string
  readonly release: string
  readonly isPackaged: boolean
  /** Of the download that the app was installed from. */
  readonly installer: string | null
  readonly budgets: MainBudgetOverrides
  /** Takes each envelope. Whether and when it leaves is decided there. */
  readonly send: (envelope: Uint8Array) => void
}

/** The main process's client of the reporter. Nobody else knows its library. */
export interface Reporter extends Pick<EventSink, "capture" | "captureFatal" | "gauge"> {
  /** Goes with the next reports. */
  readonly noteNavigation: (url: string) => void
  /** Hands on what it still gathers. */
  readonly flush: () => Promise<unknown>
  readonly close: (timeoutMs: number) => Promise<unknown>
}

export function initSentry(options: ReporterOptions): Reporter {
  const isSurplus = createSurplusFilter()
  const metrics = makeMainMetrics(options.budgets, Sentry.metrics)
  const client = Sentry.initWithoutDefaultIntegrations({
    dsn: options.address,
    release: `oska@${options.release}`,
    environment: options.isPackaged ? "production" : "development",
    // It would hook the loading of modules.
    enableRuntimeChannelInjection: false,
    includeServerName: false,
    sendClientReports: false,
    dataCollection: { userInfo: false },
    integrations: [
      Sentry.linkedErrorsIntegration(),
      Sentry.nodeContextIntegration({ cloudResource: false }),
      Sentry.nodeRuntimeMetricsIntegration()
    ],
    initialScope: {
      tags: { process: "main", ...(options.installer && { installer: options.installer }) }
    },
    beforeBreadcrumb: stripUrlQueryFromData,
    beforeSend: (event) => (shouldDropEvent(event) || isSurplus(event) ? null : scrubEvent(event)),
    beforeSendMetric: metrics.decide,
    transport: (transportOptions) =>
      Sentry.createTransport(transportOptions, async ({ body }) => {
        options.send(typeof body === "string" ? new TextEncoder().encode(body) : body)
        return { statusCode: 200 }
      })
  })
  void setOsVersionAttribute()

  return {
    capture: (message, details) => void Sentry.captureEvent({ message, ...details }),
    captureFatal: (error) =>
      void Sentry.captureException(error, {
        captureContext: { level: "fatal" },
        mechanism: { handled: false, type: "generic" }
      }),
    gauge: metrics.recordMainGauge,
    noteNavigation: (url) => Sentry.addBreadcrumb({ category: "navigation", data: { to: url } }),
    flush: async () => client?.flush(),
    close: async (timeoutMs) => client?.close(timeoutMs)
  }
}

/** Adds the system's version to all metrics, where it is known. */
export async function setOsVersionAttribute(): Promise<void> {
  try {
    const client = Sentry.getClient()
    const context = client?.getIntegrationByName("Context")
    if (!client || !context?.processEvent) return
    const event = await context.processEvent({}, {}, client)
    const version = event?.contexts?.os?.version?.trim()
    if (version) Sentry.getGlobalScope().setAttribute("os.version", version)
  } catch {
    // Reports do without it.
  }
}

/** People's names are part of the paths of their files. */
function scrubEvent<Event extends object>(event: Event): Event {
  const home = JSON.stringify(homedir()).slice(1, -1)
  return scrubReport(JSON.parse(JSON.stringify(event).replaceAll(home, "~")) as Event)
}
