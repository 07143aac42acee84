import { useEffect, useState, type MouseEvent } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import {
  copyTextToClipboard,
  IconCheck,
  IconCopy,
  writeClipboardItem
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  createTextHtmlClipboardItem,
  createTextPlainClipboardItem,
  drawDiagramPictures
} from "../../../parts/markdown/index.ts"
import { MessageAction } from "./MessageAction.tsx"

export interface CopyActionProps {
  readonly message: ChatMessage
  /** The chat's documents. */
  readonly canvas?: readonly CanvasRecord[] | undefined
}

export function CopyAction({ message, canvas }: CopyActionProps) {
  const t = useTranslations("Chat.message_bar")
  const [isCopied, setIsCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return undefined
    const timer = setTimeout(() => setIsCopied(false), 2000)
    return () => clearTimeout(timer)
  }, [isCopied])
  // An answer that was stopped in its steps would empty the clipboard.
  if (createTextPlainClipboardItem({ message, canvas }) === "") return null
  const copy = async ({ currentTarget }: MouseEvent<HTMLElement>): Promise<void> => {
    const shown = currentTarget.closest("article")
    const text = createTextPlainClipboardItem({ message, canvas, shown })
    // A picture that can't be made keeps no words from the clipboard.
    const diagrams = shown ? await drawDiagramPictures(shown).catch(() => []) : []
    const html = createTextHtmlClipboardItem({ current: shown }, diagrams)
    setIsCopied(await copyBoth(text, html))
  }
  return (
    <MessageAction
      icon={isCopied ? IconCheck : IconCopy}
      label={t(isCopied ? "copied" : "copy")}
      onClick={(event) => void copy(event)}
    />
  )
}

/** With its looks for those programs that take them, at least as text otherwise. */
async function copyBoth(text: string, html: string | null): Promise<boolean> {
  if (!html) return copyTextToClipboard(text)
  try {
    await writeClipboardItem(new ClipboardItem({ "text/plain": text, "text/html": html }))
    return true
  } catch {
    return copyTextToClipboard(text)
  }
}
