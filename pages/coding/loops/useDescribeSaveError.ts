import { useTranslations } from "../../base/i18n/index.ts"
import type { LoopSaveError } from "./saveErrorOf.ts"

/** Why a loop was not saved, in words. */
export function useDescribeSaveError(): (error: LoopSaveError) => string {
  const t = useTranslations("Code.session.loops.dialog.errors")
  return (error) => (error.kind === "refused" ? error.reason : t(error.kind))
}
