/*
 * Sorts the blocks of a message by action: a warning for what was blocked, an info alert for what
 * was only notified, with one line for each block. A group without blocks draws no alert, and a
 * block with another action appears in neither.
 */
import type { GuardrailBlock } from "#shared/records/chat/index.ts"
import { SivoAlert } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { GuardrailsBlockLine } from "./GuardrailsBlockLine.tsx"

/** Says which rules of the organization have acted on a message. */
export function MessageGuardrailsAlert({ blocks }: { readonly blocks: readonly GuardrailBlock[] }) {
  const t = useTranslations("Chat.messages.guardrails")
  const blocked = blocks.filter(({ action }) => action === "block")
  const notified = blocks.filter(({ action }) => action === "notify")
  return (
    <>
      {blocked.length > 0 && (
        <SivoAlert status="warning" title={t("blocked_title")} className="-mx-hang mb-3">
          <Lines blocks={blocked} />
        </SivoAlert>
      )}
      {notified.length > 0 && (
        <SivoAlert status="info" title={t("notified_title")} className="-mx-hang mb-3">
          <Lines blocks={notified} />
        </SivoAlert>
      )}
    </>
  )
}

/**
 * The serialized block is the key, so a line follows its content and not its place in the filtered
 * list.
 */
const Lines = ({ blocks }: { readonly blocks: readonly GuardrailBlock[] }) =>
  blocks.map((block) => <GuardrailsBlockLine key={JSON.stringify(block)} block={block} />)
