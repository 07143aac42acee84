/*
 * Supplies the translated wording for archiveConsequencesOf.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ArchiveBotCopy } from "./archiveConsequences.ts"

export function useArchiveBotCopy(): ArchiveBotCopy {
  const t = useTranslations("Bots.archive")
  // The same object is returned until t changes.
  return useMemo(
    () => ({
      routines: (count) => t("routines", { count }),
      threads: (count) => t("threads", { count }),
      // One question and one approval are announced as a count of 2.
      asks: ({ questions, approvals }) => t("asks", { count: questions + approvals }),
      setupCard: t("setup_card"),
      localSessions: (count) => t("local_sessions", { count }),
      codeStays: t("code_stays"),
      documentsStay: t("documents_stay")
    }),
    [t]
  )
}
