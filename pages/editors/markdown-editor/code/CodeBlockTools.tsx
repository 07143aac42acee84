/*
 * Draws a copy button beside a code block and, for svg and mermaid code, a preview with a toggle
 * for the source. Code and language are read from the view's node at each render, while the
 * runtime context says whether previews are wanted now. Copying works in any case, as it does not
 * depend on the preview.
 */
import { useState } from "react"
import {
  copyTextToClipboard,
  IconCode,
  IconCopy,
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

/**
 * Beside a block of code: the way to copy it. A drawing stands there as what it shows, and as its source while
 * somebody edits that or wants to see it.
 */
export function CodeBlockTools({ view }: { readonly view: InlineView }) {
  const t = useTranslations("MarkdownEditor.code")
  const { isGenerating, isPreviewEnabled, labels } = useCodeBlockRuntime()
  // Starts with the drawing. The state lives outside the preview's markup, so the choice is kept
  // while `canPreview` is false for a time.
  const [isSourceShown, setIsSourceShown] = useState(false)
  const code = view.node.textContent
  const language = languageOf(view.node)
  const isDrawing = language === "svg" || language === "mermaid"
  // Blank code has nothing to draw. The toggle hangs on this too, so without a preview the source
  // is never marked as hidden.
  const canPreview = isPreviewEnabled && !isGenerating && isDrawing && code.trim() !== ""
  const copy = async () => {
    // Success stays silent, and only a false result is told.
    if (!(await copyTextToClipboard(code))) toast.error(t("copy_failed"))
  }
  return (
    <>
      <span className="file-markdown-code-tools">
        {canPreview && (
          <SivoToggle
            size="sm"
            aria-label={t("source")}
            title={t("source")}
            pressed={isSourceShown}
            onPressedChange={setIsSourceShown}
          >
            <IconCode size={16} aria-hidden />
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
      {canPreview && (
        <div {...(!isSourceShown && { "data-hides-source": "" })}>
          {language === "svg" ? (
            <SvgDiagramPreview code={code} hasCodeAbove={isSourceShown} labels={labels} />
          ) : (
            <LateDiagramPreview code={code} />
          )}
        </div>
      )}
    </>
  )
}
