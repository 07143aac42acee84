import type { Schema } from "effect"
import type { TelemetryFields } from "#shared/desktop/telemetry/rpc.ts"
import { getDesktopAPI } from "../../../base/desktop-api/index.ts"
import { ipc } from "../../../base/rpc/index.ts"
import { captureException, installTelemetrySink } from "../../../base/telemetry/index.ts"

/** Reports and usage events go to the main process from now on, with all errors that nobody caught. */
export function sendTelemetry(): void {
  if (!getDesktopAPI()) return
  installTelemetrySink({
    report: ({ fields, ...report }) =>
      void ipc
        .command("telemetry.report", { ...report, fields: toJsonFields(fields) })
        .catch(ignore),
    track: (name, properties) =>
      void ipc
        .command("telemetry.track", { name, properties: toJsonFields(properties) })
        .catch(ignore)
  })
  addEventListener("error", ({ error, message }) => {
    // Chromium says so when an observer changes sizes again: it draws them one frame later.
    if (!message.startsWith("ResizeObserver loop")) captureException(error ?? message)
  })
  addEventListener("unhandledrejection", ({ type: mechanism, reason }) =>
    captureException(reason, { tags: { mechanism } })
  )
  addEventListener("load", () =>
    // Not one of the scripts that the first page waits for.
    requestIdleCallback(
      () =>
        void import("./startReporting.ts").then(({ startReporting }) => startReporting(), ignore)
    )
  )
}

function toJsonFields(fields: TelemetryFields): Readonly<Record<string, Schema.Json>> {
  try {
    return JSON.parse(JSON.stringify(fields)) as Readonly<Record<string, Schema.Json>>
  } catch {
    return { fields: "not writable as JSON" }
  }
}

/** A report that cannot be sent is not worth another one. */
function ignore(): void {}
