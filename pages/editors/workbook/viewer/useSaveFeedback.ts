/*
 * Turns the report on a batch of edits into one analytics event and, where no change was applied,
 * perhaps an error toast. With saved workbooks in the report the event leaves from the reporter's
 * callback, carrying what the feature check found; without them it leaves at once. The toast
 * doesn't wait for that check.
 */
import { useRef, useState } from "react"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSendAnalytics } from "../../../service/query/index.ts"
import {
  countFailedSpreadsheetEditsByKind,
  getSpreadsheetEditBatchApplyStatus
} from "../feature-check/batchOutcome.ts"
import {
  createSpreadsheetFeatureCheckReporter,
  type FeatureCheck
} from "../feature-check/createSpreadsheetFeatureCheckReporter.ts"
import type { EditBatchReport } from "../saving/editBatch.ts"
import { countFeaturesInWorker } from "../saving/exportUniverEditsInWorker.ts"
import { getRefusalReason, getSaveToast } from "../saving/saveToasts.ts"

const SPREADSHEET_EDIT_BATCH_APPLY = "spreadsheet.edit_batch_apply"

/** Says what became of edits, and says the same failure once. */
export function useSaveFeedback(showToasts: boolean): (report: EditBatchReport) => void {
  const t = useTranslations("Spreadsheet.save")
  const send = useSendAnalytics()
  const hasTold = useRef(false)
  const [reporter] = useState(() => createSpreadsheetFeatureCheckReporter(countFeaturesInWorker))
  return useSivoStableCallback((report: EditBatchReport) => {
    // Workbooks and failed changes stay out of the event: of the failures it carries only counts
    // by kind.
    const { savedWorkbooks, failedChanges, ...outcome } = report
    const properties = {
      ...outcome,
      status: getSpreadsheetEditBatchApplyStatus(report),
      ...countFailedSpreadsheetEditsByKind(failedChanges)
    }
    const tell = (checked: FeatureCheck | null, keepalive = false): void =>
      send(
        "sendEventToDatalake",
        { name: SPREADSHEET_EDIT_BATCH_APPLY, properties: { ...properties, ...checked } },
        { keepalive }
      )
    if (savedWorkbooks) {
      reporter.report(savedWorkbooks, (checked, { unloading }) => tell(checked, unloading))
    } else tell(null)
    // One applied change is enough to end here without a toast, even if others failed, and the
    // next "save_error" is told again.
    if (report.appliedChangeCount > 0) {
      hasTold.current = false
      return
    }
    const kind = showToasts && getSaveToast(report)
    if (!kind || (kind === "save_error" && hasTold.current)) return
    // Two "save_error" reports in a row give one toast. One after "reload_to_save" is silent too,
    // while "reload_to_save" itself is shown each time.
    hasTold.current = kind === "save_error" || kind === "reload_to_save"
    const reason = getRefusalReason(report.failureCode)
    toast.error({
      title: t(`${kind}.title`),
      description: reason ? t(`reasons.${reason}`) : t(`${kind}.description`)
    })
  })
}
