/*
 * Turns a citation in an answer's markdown into numbered links with tooltips. The node brings only
 * ids; each is looked up in the references from the context, which give the source to link to and
 * its number.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { NON_COPYABLE, type RagReferenceNode } from "../../../parts/markdown/index.ts"
import { findReference } from "../../message-model/index.ts"
import { ReferenceLink } from "./ReferenceLink.tsx"
import { useReferences } from "./ReferencesContext.tsx"
import { SourceNumber } from "./SourceNumber.tsx"
import { SourceTooltip } from "./SourceTooltip.tsx"

/** The numbers of the sources that a sentence rests on. Each shows its source and leads to it. */
export function Citation({ node }: { readonly node: RagReferenceNode }) {
  const t = useTranslations("Chat.sources")
  const { references } = useReferences()
  return node.referenceIds.map((id) => {
    const found = findReference(references, id)
    // An id without a known reference shows nothing, and the other ids of the same citation still
    // appear.
    if (!found) return null
    const { reference, index } = found
    // The index counts from 0 within the message's references, not within this node, so a source
    // at index 2 reads as 3 wherever it is cited.
    const number = index + 1
    return (
      <SourceTooltip key={id} reference={reference} contentChunkIndex={node.contentChunkIndex}>
        <ReferenceLink
          reference={reference}
          tabIndex={0}
          aria-label={t("number", { number, title: reference.title })}
          className="no-underline select-none"
          {...NON_COPYABLE}
        >
          <SourceNumber number={number} className="ms-px inline-block align-[4px]" />
        </ReferenceLink>
      </SourceTooltip>
    )
  })
}
