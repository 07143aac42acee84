import { useState } from "react"
import {
  copyTextToClipboard,
  IconCopy,
  IconEye,
  SivoButton,
  SivoToggle,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { LateDiagramPreview } from "../../../parts/markdown/index.ts"
import type { InlineView } from "../../rich-text/index.ts"
import { languageOf } from "./createCodeBlockWithLanguage.ts"
import { useCodeBlockRuntime } from "./FileMarkdownCodeBlockRuntimeProvider.tsx"
import { SvgDiagramPreview } from "./SvgDiagramPreview.tsx"

/** Beside a block of code: the way to copy it, and for a drawing what it shows. */
export function CodeBlockTools({ view }: { readonly view: InlineView }) {
  const t = useTranslations("MarkdownEditor.code")
  const { isGenerating, isPreviewEnabled, labels } = useCodeBlockRuntime()
  const [isPreviewShown, setIsPreviewShown] = useState(true)
  const code = view.node.textContent
  const language = languageOf(view.node)
  const isDrawing = language === "svg" || language === "mermaid"
  const canPreview = isPreviewEnabled && !isGenerating && isDrawing && code.trim() !== ""
  const copy = async () => {
    if (!(await copyTextToClipboard(code))) toast.error(t("copy_failed"))
  }
  return (
    <>
      <span className="file-markdown-code-tools">
        {canPreview && (
          <SivoToggle
            size="sm"
            aria-label={t("preview")}
            title={t("preview")}
            pressed={isPreviewShown}
            onPressedChange={setIsPreviewShown}
          >
            <IconEye size={16} aria-hidden />
          </SivoToggle>
        )}
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={IconCopy}
          aria-label={t("copy")}
          onClick={() => void copy()}
        />
      </span>
      {canPreview && isPreviewShown && language === "svg" && (
        <SvgDiagramPreview code={code} hasCodeAbove labels={labels} />
      )}
      {canPreview && isPreviewShown && language === "mermaid" && <LateDiagramPreview code={code} />}
    </>
  )
}
