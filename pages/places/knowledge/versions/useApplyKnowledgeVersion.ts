/*
 * Makes an earlier version of a document current, with the cached reader pages changed before the
 * service answers. A plan first collects the affected cache entries with their old and new data;
 * then running fetches are cancelled, the new data is written, and the mutation is sent. Success
 * passes the saved result on to the shared display of saved text, while failure writes the old
 * data back and refetches.
 */
import { MutationObserver } from "@tanstack/react-query"
import { useState } from "react"
import type { KnowledgeDocument, KnowledgeReaderNode } from "#shared/service/knowledgeBase.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getKnowledgeHref, parseKnowledgeBaseLinkHref } from "../../../parts/knowledge/index.ts"
import {
  extractProcedureErrorDetails,
  procedureUtils,
  queryClient
} from "../../../service/query/index.ts"
import { showSavedText } from "../document/showSavedText.ts"
import { buildQueryFamilyPlan, type QueryFamily } from "./buildQueryFamilyPlan.ts"

const readerNodes: QueryFamily<KnowledgeReaderNode> = {
  queryKey: procedureUtils.knowledgeBase.readerNode.pathKey(),
  // Used for entries that have no data yet, where just the question is known. The path segments go
  // through a link and back, to be compared with a document's target path.
  getDocumentPathFromInput(input) {
    const { path = [] } = (input ?? {}) as { readonly path?: readonly string[] }
    return parseKnowledgeBaseLinkHref(getKnowledgeHref(path))?.path ?? null
  },
  getDocumentPathFromData: (node) => ("document" in node ? node.document.target.path : null),
  updateContent: (node, content) =>
    "document" in node ? { ...node, document: { ...node.document, content } } : node
}

export interface VersionToApply {
  readonly versionId: string
  readonly content: string
}

/** Makes an earlier text the current one. It shows at once, and goes back if the service refuses. */
export function useApplyKnowledgeVersion({ target, versionId }: KnowledgeDocument) {
  const t = useTranslations("Knowledge.versions")
  const [isApplying, setIsApplying] = useState(false)
  /** Tells whether it is applied. */
  const apply = async (version: VersionToApply): Promise<boolean> => {
    const { path } = target
    setIsApplying(true)
    // The plan has to be made before the writes below, since it captures the previous data that a
    // rollback needs.
    const { queryKeys, updates } = buildQueryFamilyPlan({
      content: version.content,
      documentPath: path,
      family: readerNodes,
      queryClient
    })
    // An answer that is on its way tells how things were before.
    for (const queryKey of queryKeys) void queryClient.cancelQueries({ queryKey, exact: true })
    for (const { queryKey, nextData } of updates) queryClient.setQueryData(queryKey, nextData)
    try {
      // The last argument is the version the hook was given with the document, so the service can
      // tell whether the text has changed since.
      const saved = await applyVersion(path, version.versionId, versionId)
      showSavedText(path, { content: version.content, ...saved })
      return true
    } catch (error) {
      // Restores entries that had data; those without any were not written to.
      for (const { queryKey, previousData } of updates) {
        queryClient.setQueryData(queryKey, previousData)
      }
      const isConflict = extractProcedureErrorDetails(error)?.code === "CONFLICT"
      toast.error(t(isConflict ? "apply_conflict" : "apply_failed"))
      // Refetches after the rollback, because the restored data may be outdated, notably after a
      // conflict, and the cancelled fetches brought no answer.
      void queryClient.invalidateQueries({ queryKey: procedureUtils.knowledgeBase.pathKey() })
      return false
    } finally {
      setIsApplying(false)
    }
  }
  return { apply, isApplying }
}

/** Only over the text that the user has seen. */
function applyVersion(path: string, versionId: string, expectedCurrentVersionId: string) {
  // Thrown inside the caller's `try`, so it ends in the same rollback and message as a refusal by
  // the service.
  if (!expectedCurrentVersionId) throw new Error("Knowledge version head is not loaded")
  return new MutationObserver(
    queryClient,
    procedureUtils.knowledgeBase.applyVersion.mutationOptions()
  ).mutate({ path, versionId, expectedCurrentVersionId })
}
