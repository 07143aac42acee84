/*
 * Turns the translations under "Bots.documents" into one object: finished texts, and functions
 * that put names, folders and notes into a message. The hook memoises it on the translator, so the
 * object stays the same between renders until that translator changes. The building itself is a
 * plain function, which needs no React, only a translator.
 */
import { useMemo } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"

/** What lists of documents say. */
export interface DocumentsCopy {
  readonly anotherKivet: string
  readonly endedKivet: (name: string, endedFor: string | null) => string
  readonly goneKivet: (name: string) => string
  readonly addedByYou: string
  readonly sharedBy: (name: string) => string
  readonly botNote: (name: string, note: string) => string
  readonly projects: string
  readonly topFolder: string
  readonly inFolder: (folder: string) => string
  readonly inBotFolder: (kivet: string) => string
}

type DocumentTexts = ReturnType<typeof useTranslations<"Bots.documents">>

export function useDocumentsCopy(): DocumentsCopy {
  const t = useTranslations("Bots.documents")
  return useMemo(() => toDocumentsCopy(t), [t])
}

export const toDocumentsCopy = (t: DocumentTexts): DocumentsCopy => ({
  anotherKivet: t("another_bot"),
  // An empty string counts as no reason, just as null does: both are passed on as "none", so the
  // message gets a value for its reason either way.
  endedKivet: (name, endedFor) => t("ended_bot", { name, reason: endedFor || "none" }),
  goneKivet: (name) => t("gone_bot", { name }),
  addedByYou: t("added_by_you"),
  sharedBy: (name) => t("shared_by", { name }),
  botNote: (name, note) => t("bot_note", { name, note }),
  projects: t("projects"),
  topFolder: t("top_folder"),
  inFolder: (folder) => t("in_folder", { folder }),
  inBotFolder: (name) => t("in_bot_folder", { name })
})
