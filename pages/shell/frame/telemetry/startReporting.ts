/*
 * Waits for the main process to say what may be reported, and connects the page's telemetry to
 * that. The first state opens one PageReporting and installs its sink; later states only go to
 * that same object.
 */
import type { Reporting } from "#shared/desktop/telemetry/reportingRpcs.ts"
import { ipc, onValues } from "../../../base/rpc/index.ts"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { feedRecordSinks } from "./feedRecordSinks.ts"
import { measureInterface } from "./interface/measureInterface.ts"
import { PageReporting } from "./PageReporting.ts"

/** Measures the page from now on, and tells what it does and what fails as far as its organization allows. */
export function startReporting(): void {
  let reporting: PageReporting | null = null
  const follow = (state: Reporting): void => {
    if (reporting) {
      reporting.follow(state)
      return
    }
    const opened = new PageReporting(state)
    reporting = opened
    // A function instead of the sinks themselves, so that they can be read anew after a state has
    // changed.
    const { record } = feedRecordSinks(() => opened.recordSinks)
    keepForAccount({ hold: opened.hold, stop: opened.forgetEvents })
    installTelemetrySink({ report: opened.report, track: opened.track, record }, { isLast: true })
  }
  onValues(ipc.subscription("telemetry.reporting"), follow)
  // Measuring starts without waiting for the first state.
  measureInterface()
}
