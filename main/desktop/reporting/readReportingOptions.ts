/*
 * Turns two start settings into the options that reporting begins with. Each one is checked by
 * itself, so an unreadable one costs only its own value and a warning.
 */
import { Schema } from "effect"
import { SinkBudgetOverrides } from "#shared/desktop/telemetry/reportingRpcs.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import type { StartSettings } from "../shell/index.ts"
import type { ReportingOptions } from "./Reporting.ts"

const logger = getLogger("reporting")

const readBudgets = Schema.decodeUnknownSync(Schema.fromJsonString(SinkBudgetOverrides))

/** What cannot be read is left out: no start fails because of a report. */
export function readReportingOptions({
  reporterAddress,
  telemetryBudgets
}: Pick<StartSettings, "reporterAddress" | "telemetryBudgets">): ReportingOptions {
  // Null means that no address is set, which is fine and gives no warning.
  const isAddress = reporterAddress === null || URL.canParse(reporterAddress)
  if (!isAddress) unreadable("OSKA_REPORTER_ADDRESS")
  // Stays empty when the text is missing or can't be decoded.
  let budgets: ReportingOptions["budgets"] = {}
  try {
    if (telemetryBudgets) budgets = readBudgets(telemetryBudgets)
  } catch {
    unreadable("OSKA_TELEMETRY_BUDGETS")
  }
  return { reporterAddress: isAddress ? reporterAddress : null, budgets }
}

/**
 * Logs the setting's name and not its value, since an address holds a key.
 */
const unreadable = (setting: string): void => logger.warn("A setting can't be read", { setting })
