/*
 * Puts a `FileMarkdownEditor` on the page and draws React parts around and inside it. The hook
 * supplies the editor, and a layout effect mounts its ProseMirror view into an inner element.
 * Nodes that need React go the other way: the editor lists their places in `inlineViews`, and
 * portals fill them. Bubble menu and emoji popover stand beside the text and work on the same
 * editor. The providers enclose these parts, since context follows the React tree through portals.
 */
import {
  memo,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
  type ReactNode
} from "react"
import { createPortal } from "react-dom"
import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { cn, useKeptScroll } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  createReplaceRangeWithCustomEmojiTransaction,
  CustomEmojiPopover,
  type InlineView
} from "../../rich-text/index.ts"
import {
  getActiveTextMarks,
  toggleTextMark,
  type TextMark
} from "../bubble-menu/activeTextMarks.ts"
import type { FileMarkdownBubbleMenuProps } from "../bubble-menu/FileMarkdownBubbleMenu.tsx"
import { renderMarkdownBubbleMenu } from "../bubble-menu/renderMarkdownBubbleMenu.tsx"
import { useBubbleMenuScrollTarget } from "../bubble-menu/useBubbleMenuScrollTarget.ts"
import { CodeBlockThemeProvider } from "../code/CodeBlockThemeProvider.tsx"
import { CodeBlockTools } from "../code/CodeBlockTools.tsx"
import { FileMarkdownCodeBlockRuntimeProvider } from "../code/FileMarkdownCodeBlockRuntimeProvider.tsx"
import { CustomEmojiNodeView } from "../emoji/CustomEmojiNodeView.tsx"
import { FileMarkdownCustomEmojiRuntimeProvider } from "../emoji/FileMarkdownCustomEmojiRuntimeProvider.tsx"
import { hydrateCustomEmojis, hydrationOf } from "../emoji/hydrateCustomEmojis.ts"
import { useDomAutoScroll } from "../scroll/useDomAutoScroll.ts"
import type { FileMarkdownEditor } from "./FileMarkdownEditor.ts"
import { PictureNodeView, RenderPictureContext, type RenderPicture } from "./PictureNodeView.tsx"
import {
  useFileMarkdownEditor,
  type UseFileMarkdownEditorOptions
} from "./useFileMarkdownEditor.ts"
import { useMarkdownEditorState } from "./useMarkdownEditorState.ts"
import "./markdown-editor.css"

export interface MarkdownEditorProps extends UseFileMarkdownEditorOptions {
  readonly className?: string | undefined
  /** Where somebody was when the file was last open. */
  readonly initialScroll?: ScrollPosition | undefined
  readonly onScrollChange?: ((position: ScrollPosition) => void) | undefined
  /**
   * Reaches the code blocks through their runtime provider, not through the editor.
   */
  readonly isCodePreviewEnabled?: boolean | undefined
  /** The emojis that are offered behind a colon, and whose short codes are shown as pictures. */
  readonly customEmojiCatalog?: CustomEmojiCatalog | undefined
  readonly renderEmoji?: ((shortcode: string) => ReactNode) | undefined
  /**
   * Without it, pictures whose source starts with "data:image/" are still drawn. Others show their
   * alt text, or their source if that is empty.
   */
  readonly renderPicture?: RenderPicture | undefined
  readonly renderBubbleMenu?: ((props: FileMarkdownBubbleMenuProps) => ReactNode) | undefined
}

/** In characters. Shorter texts are laid out as a whole, so their scroll places are exact. */
const LONG_TEXT = 100_000

/** A markdown file as formatted text. What nobody touches stays in the file as it is. */
export function MarkdownEditor({
  className,
  initialScroll,
  onScrollChange,
  isCodePreviewEnabled,
  customEmojiCatalog,
  renderEmoji,
  renderPicture,
  renderBubbleMenu,
  ...options
}: MarkdownEditorProps) {
  const t = useTranslations("MarkdownEditor")
  // These stay in `options` and reach the hook, too. The default for `isGenerating` holds only
  // here, so the hook gets undefined where the owner gave nothing.
  const { content, codeLabels, isGenerating = false } = options
  const editor = useFileMarkdownEditor(options)
  // Measured on the first render and then kept, so the layout does not switch when a text grows
  // past the limit while it is edited. Exactly 100,000 characters still count as short.
  const [isLong] = useState(() => content.length > LONG_TEXT)
  // React must render no children into this element, because ProseMirror owns what is inside.
  const place = useRef<HTMLDivElement>(null)
  const { scrollTarget, scrollTargetRef } = useBubbleMenuScrollTarget()
  const keptScrollRef = useKeptScroll({ initialPosition: initialScroll, onChange: onScrollChange })
  // Two hooks need the same scrolling element, but it takes only one ref. The callback has to stay
  // the same between renders: React would hand a new one null and then the element again, and both
  // hooks would lose their target for a moment.
  const scrollerRef = useCallback(
    (element: HTMLDivElement | null) => {
      keptScrollRef.current = element
      scrollTargetRef(element)
    },
    [keptScrollRef, scrollTargetRef]
  )
  // Refs are set before layout effects run, so the place exists here, and the text is drawn before
  // the browser paints. The function that `mount` returns is the cleanup: it hands over typed text
  // that is still waiting, then destroys the view. The editor itself lives on and can be mounted
  // again.
  useLayoutEffect(() => editor.mount(place.current!), [editor])
  // Runs again with each new content, which may bring short codes that are not pictures yet. A
  // short code is written between colons, so a text without one is not searched.
  useEffect(() => {
    if (!customEmojiCatalog || !content.includes(":")) return
    hydrateCustomEmojis(editor, hydrationOf(customEmojiCatalog))
  }, [editor, customEmojiCatalog, content])
  useDomAutoScroll({ scrollTarget, isGenerating, content })
  return (
    <FileMarkdownCodeBlockRuntimeProvider
      isGenerating={isGenerating}
      isPreviewEnabled={isCodePreviewEnabled}
      labels={codeLabels}
    >
      <FileMarkdownCustomEmojiRuntimeProvider renderEmoji={renderEmoji}>
        <CodeBlockThemeProvider />
        <div ref={scrollerRef} className={cn("markdown-editor", isLong && "is-long", className)}>
          <div ref={place} />
        </div>
        <RenderPictureContext value={renderPicture}>
          <DrawnNodes editor={editor} />
        </RenderPictureContext>
        <BubbleMenu
          editor={editor}
          isGenerating={isGenerating}
          renderBubbleMenu={renderBubbleMenu}
        />
        {customEmojiCatalog && (
          <CustomEmojiPopover
            editor={editor}
            catalog={customEmojiCatalog}
            label={t("emojis")}
            replaceRange={createReplaceRangeWithCustomEmojiTransaction}
          />
        )}
      </FileMarkdownCustomEmojiRuntimeProvider>
    </FileMarkdownCodeBlockRuntimeProvider>
  )
}

/** Emojis and the tools of code, each in the place that the editor gave it. */
function DrawnNodes({ editor: { inlineViews } }: { readonly editor: FileMarkdownEditor }) {
  // `all` has to return the same array until something changes, or React would render again
  // without end. The key ties a component's state to its view when others come or go.
  return useSyncExternalStore(inlineViews.subscribe, inlineViews.all).map((view) =>
    createPortal(<DrawnNode view={view} />, view.dom, view.key)
  )
}

/**
 * `memo` compares the view by identity. A changed node or selection is drawn here only if the list
 * holds a new object for it.
 */
const DrawnNode = memo(function DrawnNode({ view }: { readonly view: InlineView }) {
  if (view.node.type.name === "code_block") return <CodeBlockTools view={view} />
  if (view.node.type.name === "image") return <PictureNodeView node={view.node} />
  // What is neither code nor a picture is taken for an emoji. A further node type that uses
  // `inlineViews` needs its own case above.
  return <CustomEmojiNodeView node={view.node} selected={view.isSelected} />
})

interface BubbleMenuProps extends Pick<MarkdownEditorProps, "renderBubbleMenu"> {
  readonly editor: FileMarkdownEditor
  readonly isGenerating: boolean
}

function BubbleMenu({ editor, isGenerating, renderBubbleMenu }: BubbleMenuProps) {
  // As one text, which is the same as long as the marks are.
  const names = useMarkdownEditorState(editor, (state) => getActiveTextMarks(state).join(" "))
  // Without marks `names` is "", which splits into one empty string. The filter makes that an
  // empty list, so the menu sees no active mark.
  return renderMarkdownBubbleMenu({
    renderBubbleMenu,
    editor,
    isGenerating,
    activeMarks: names.split(" ").filter(Boolean) as TextMark[],
    onToggleMark: (mark) => toggleTextMark(editor, mark)
  })
}
