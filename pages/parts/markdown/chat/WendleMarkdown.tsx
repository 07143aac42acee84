/*
 * Wraps the two Markdown views for chats, one for text and one for a finished tree. Both merge the
 * caller's components over the chat's own and handle copying on an outer element. The merged
 * values are memoized because the inner view takes a new object as a reason to draw or read
 * everything again.
 */
import { useMemo } from "react"
import type { MarkdownTransform } from "#engines/markdown/index.ts"
import { handleCustomEmojiCopy } from "../copying/handleCustomEmojiCopy.ts"
import {
  CUSTOM_EMOJI_MARKDOWN_COMPONENTS,
  CUSTOM_EMOJI_MARKDOWN_TRANSFORMS
} from "../custom-emoji/customEmojiMarkdown.ts"
import type { MarkdownComponents } from "../renderer/MarkdownComponents.ts"
import { SivoMarkdownAstView, type SivoMarkdownAstViewProps } from "../SivoMarkdownAstView.tsx"
import { SivoQuorvelMarkdown, type SivoQuorvelMarkdownProps } from "../SivoQuorvelMarkdown.tsx"
import { RichTable } from "../tables/RichTable.tsx"
import { ChatImage } from "./ChatImage.tsx"

/** Markdown as chats show it: with the workspace's emojis, and pictures of the service only. */
export function WendleMarkdown({
  components,
  unstable_transforms,
  ...props
}: SivoQuorvelMarkdownProps) {
  // The wrapper is there for the copy event. With "contents" it makes no box of its own, so the
  // layout stays as it was.
  return (
    <div className="contents" onCopy={handleCustomEmojiCopy}>
      <SivoQuorvelMarkdown
        {...props}
        components={useMergedWendleComponents(components)}
        unstable_transforms={useMergedWendleTransforms(unstable_transforms)}
      />
    </div>
  )
}

/** The same for a tree that is there already. */
export function WendleMarkdownAstView({ components, ...props }: SivoMarkdownAstViewProps) {
  return (
    <div className="contents" onCopy={handleCustomEmojiCopy}>
      <SivoMarkdownAstView {...props} components={useMergedWendleComponents(components)} />
    </div>
  )
}

const chatComponents: MarkdownComponents = {
  ...CUSTOM_EMOJI_MARKDOWN_COMPONENTS,
  img: ChatImage,
  table: RichTable
}

function useMergedWendleComponents(components: MarkdownComponents | undefined): MarkdownComponents {
  // The caller's entries come last and win: a customEmoji given there replaces the chat's own.
  return useMemo(
    () => (components ? { ...chatComponents, ...components } : chatComponents),
    [components]
  )
}

function useMergedWendleTransforms(
  transforms: readonly MarkdownTransform[] | undefined
): readonly MarkdownTransform[] {
  return useMemo(() => {
    if (!transforms) return CUSTOM_EMOJI_MARKDOWN_TRANSFORMS
    // A caller's list may already contain the emoji transforms. Only those it lacks are added,
    // after the caller's, so none is listed twice.
    const missing = CUSTOM_EMOJI_MARKDOWN_TRANSFORMS.filter((own) => !transforms.includes(own))
    return [...transforms, ...missing]
  }, [transforms])
}
