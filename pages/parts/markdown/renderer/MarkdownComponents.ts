import type { ComponentType, JSX, ReactNode } from "react"
import type { MarkdownNode } from "#engines/markdown/index.ts"

/** What a component gets that stands in for an element: the element's props and the node behind it. */
export type MarkdownElementProps<Tag extends keyof JSX.IntrinsicElements> = Omit<
  JSX.IntrinsicElements[Tag],
  "ref"
> & {
  readonly node?: MarkdownNode
  /** Set while the text has not closed this block yet. */
  readonly "data-unfinished"?: true
}

/** What a component gets that draws a whole node by itself, with the node's children drawn already. */
export interface MarkdownNodeProps<Node extends MarkdownNode = MarkdownNode> {
  readonly node: Node
  readonly children?: ReactNode
}

/**
 * Who draws what. A key is the name of an element, such as "a" or "td", or a type of node, such as
 * "paragraph" or one that a transform makes; "code" is the element. A string names another element.
 * Keep the same object from render to render: a new one draws everything again.
 */
export interface MarkdownComponents {
  // Each entry knows its own props; the map cannot.
  readonly [key: string]: string | ComponentType<any> | undefined
}

/** What the renderer hands down the tree. One object serves all renders until a setting changes. */
export interface MarkdownRenderOptions {
  readonly htmlComponents: MarkdownComponents
  /** Accepts further addresses besides the safe ones. It gets them trimmed. */
  readonly allowUrl?: ((url: string) => boolean) | undefined
  readonly codeSize?: string | undefined
  /** The text is or was being written: what is selected in it stays selected. */
  readonly canGrow?: boolean | undefined
}
