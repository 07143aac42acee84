/*
 * Sorts a citation's source in two ways: into a fixed kind that code can branch on, and into a
 * name for people to read. The name depends on the language of the app, so a hook supplies it as a
 * function, which plain code can then call for one reference after another.
 */
import { useCallback } from "react"
import {
  AFP_SOURCE_NAME,
  AP_SOURCE_NAME,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  KNOWLEDGE_SOURCE_NAME,
  MEMORIES_SOURCE_NAME,
  type MessageReference
} from "#shared/records/chat/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import {
  isAFP,
  isDocumentLibraryRagResult,
  mapSourceToHostname,
  readText
} from "./referenceLinks.ts"

export type ReferenceSource =
  | typeof AFP_SOURCE_NAME
  | typeof AP_SOURCE_NAME
  | typeof MEMORIES_SOURCE_NAME
  | "document-library"
  | "web"

const sourceNames: ReadonlySet<string> = new Set([
  AFP_SOURCE_NAME,
  AP_SOURCE_NAME,
  MEMORIES_SOURCE_NAME,
  DOCUMENT_LIBRARY_SOURCE_NAME,
  KNOWLEDGE_SOURCE_NAME
])

export function getReferenceSource(reference: MessageReference): ReferenceSource {
  const { source } = reference
  if (isAFP(reference)) return AFP_SOURCE_NAME
  if (source === AP_SOURCE_NAME || source === MEMORIES_SOURCE_NAME) return source
  // Whatever matches no case above counts as web, including a source of the knowledge base and a
  // reference without a source.
  return source === DOCUMENT_LIBRARY_SOURCE_NAME ? "document-library" : "web"
}

export type GetReferenceSourceDisplayName = (reference: MessageReference) => string

/** What a source is called beside its title. */
export function useReferenceSourceDisplayName(): {
  readonly getReferenceSourceDisplayName: GetReferenceSourceDisplayName
} {
  const t = useTranslations("Chat")
  const locale = useLocale()
  const getReferenceSourceDisplayName = useCallback(
    (reference: MessageReference): string => {
      const { source, metadata } = reference
      if (isDocumentLibraryRagResult(reference)) return readText(metadata, "library_name") ?? ""
      if (source === KNOWLEDGE_SOURCE_NAME) return t("knowledge_base.title")
      const label = mapSourceToHostname(reference)
      // A host stays as it is written. AP with a readable address therefore shows its host;
      // without one the label is null and the source itself goes into capitals, as the names of
      // AFP and the memories do.
      if (label !== null && !isSourceHostname(label)) return label
      return (label ?? source ?? "").toLocaleUpperCase(locale)
    },
    [t, locale]
  )
  return { getReferenceSourceDisplayName }
}

const isSourceHostname = (label: string): boolean => sourceNames.has(label)
