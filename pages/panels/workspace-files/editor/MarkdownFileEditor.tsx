/*
 * Edits a markdown file in its formatted form, either as a grid or as rich text. The text decides
 * between the two once, when the component mounts, and both editors take the same props. The rich
 * text editor adds what the file's surroundings provide: emojis, pictures, links that resolve from
 * the file's folder, and a report when something fails.
 */
import { useEffect, useState } from "react"
import { filesModule } from "#shared/desktop/modules/index.ts"
import { toast, useSivoStableCallback } from "../../../base/design-system/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import {
  LateMarkdownEditor,
  type MarkdownEditorProps
} from "../../../editors/markdown-editor/index.ts"
import {
  LateTableFileEditor,
  parseMarkdownTableWithStatus
} from "../../../editors/table-editor/index.ts"
import {
  renderCustomEmoji,
  showHeading,
  useCustomEmojiCatalog
} from "../../../parts/markdown/index.ts"
import {
  DocumentFolder,
  MarkdownPicture,
  PressedDocumentLink,
  type PressedDocumentLinkProps
} from "../../../parts/previews/index.ts"
import { useOskaModule } from "../../dock/index.ts"
import type { RenderedEditorProps } from "../viewers/FileViewer.ts"

interface PressedLink extends Pick<PressedDocumentLinkProps, "href" | "place"> {
  /** Of all links that were pressed: the same one can be pressed again. */
  readonly count: number
}

/** A markdown file as what it is: one table, or formatted text. */
export function MarkdownFileEditor(props: RenderedEditorProps) {
  // Only at first: what somebody writes turns into no grid under their hands.
  const [isTable] = useState(() => holdsOneTable(props.text))
  return isTable ? <LateTableFileEditor {...props} /> : <FormattedFileEditor {...props} />
}

/**
 * Text that parses well but gives no columns is no table either, and goes to the formatted editor.
 */
function holdsOneTable(text: string): boolean {
  const result = parseMarkdownTableWithStatus(text)
  return result.status !== "malformed" && result.data.columns.length > 0
}

function FormattedFileEditor({
  path,
  text,
  labels,
  onChange,
  onSave,
  onFlush,
  onOpened,
  initialScroll,
  onScrollChange
}: RenderedEditorProps) {
  const { t } = useOskaModule(filesModule)
  const { emojis } = useCustomEmojiCatalog()
  const [pressed, setPressed] = useState<PressedLink | null>(null)
  const tellOpened = useSivoStableCallback(() => onOpened?.())
  // Tells once after mounting. With the bare prop as a dependency, it would tell again whenever
  // the parent passes a new function.
  useEffect(tellOpened, [tellOpened])

  // A link within the document scrolls to its heading, looked up only inside the textbox that
  // holds the link. For others, the link's place on the screen is measured at the press.
  const openLink = (href: string, link: HTMLElement) => {
    if (href.startsWith("#")) showHeading(link.closest("[role=textbox]"), href)
    else {
      const place = link.getBoundingClientRect()
      // Pressing the same link twice gives counts 1 and 2. The count is the key below, so the
      // second press mounts a new PressedDocumentLink instead of leaving the old one as it was.
      setPressed((last) => ({ href, place, count: (last?.count ?? 0) + 1 }))
    }
  }
  // Blur bubbles in React, so losing focus anywhere inside flushes, also when it only moves to
  // another element in here.
  return (
    <div className="size-full min-h-0" onBlur={onFlush}>
      <DocumentFolder path={path}>
        <LateMarkdownEditor
          label={labels.editor}
          content={text}
          onMarkdownChange={onChange}
          onSave={onSave}
          onOpenLink={openLink}
          onError={(message, error) => {
            captureException(error, { tags: { editor: message } })
            toast.error(t("markdown_failed"), { id: "markdown-failed" })
          }}
          customEmojiCatalog={emojis}
          renderEmoji={renderCustomEmoji}
          renderPicture={renderPicture}
          initialScroll={initialScroll}
          onScrollChange={onScrollChange}
        />
        {pressed && (
          <PressedDocumentLink key={pressed.count} href={pressed.href} place={pressed.place} />
        )}
      </DocumentFolder>
    </div>
  )
}

const renderPicture: MarkdownEditorProps["renderPicture"] = ({ src, alt, title }) => (
  <MarkdownPicture src={src} alt={alt} title={title ?? undefined} />
)
