import { createElement, type ComponentType, type ReactNode } from "react"
import type { Link } from "#engines/markdown/index.ts"
import type { MarkdownComponents, MarkdownNodeProps } from "../renderer/MarkdownComponents.ts"
import { STREAMING_CARET_TYPE } from "./caretTransform.ts"

/** Stands where the text ends that somebody is writing. */
export const StreamingCaret = () => (
  <span aria-hidden className="markdown-caret">
    <span className="animate-pulse motion-reduce:animate-none" />
  </span>
)

interface AnchorProps {
  readonly href: string
  readonly title?: string
  readonly children?: ReactNode
}

/** Who draws the nodes of a text that is being written. An anchor of the caller's gets each address as it was written. */
export function toNodeComponents(components: MarkdownComponents = {}): MarkdownComponents {
  const { a: Anchor } = components
  const caret = { ...components, [STREAMING_CARET_TYPE]: StreamingCaret }
  return Anchor === undefined || typeof Anchor === "string"
    ? caret
    : { ...caret, link: linkThrough(Anchor as ComponentType<AnchorProps>) }
}

const linkThrough =
  (Anchor: ComponentType<AnchorProps>) =>
  ({ node: { url, title }, children }: MarkdownNodeProps<Link>) =>
    createElement(Anchor, { href: url, ...(title && { title }) }, children)
