import { createElement, type ComponentType, type ReactNode } from "react"
import { getOwn } from "#shared/helpers/values/getOwn.ts"
import type { LlmUIComponent } from "#shared/records/generated-ui/index.ts"

interface LlmRendererProps {
  readonly definition: LlmUIComponent
}

interface LlmRendererOptions {
  /** What a definition may name. Each component knows its own props. */
  readonly components: Readonly<Record<string, ComponentType<any>>>
  /** Stands in for what the catalogue does not have; without it, nothing does. */
  readonly onUnknownComponent?: ((definition: LlmUIComponent) => ReactNode) | undefined
}

/** Draws interfaces that a model wrote, from the components of a catalogue. */
export function createLlmRenderer({ components, onUnknownComponent }: LlmRendererOptions) {
  function LlmRenderer({ definition }: LlmRendererProps): ReactNode {
    const { name, props = {} } = definition
    // A model may well write "constructor".
    const component = getOwn(components, name)
    if (!component) return onUnknownComponent?.(definition)
    const { children, ...otherProps } = props
    return createElement(component, otherProps, renderChildren(children, LlmRenderer))
  }
  LlmRenderer.displayName = "LlmRenderer"
  return LlmRenderer
}

export function renderChildren(
  children: unknown,
  Renderer: ComponentType<LlmRendererProps>
): ReactNode {
  if (!Array.isArray(children)) {
    return isDefinition(children) ? <Renderer definition={children} /> : toText(children)
  }
  if (children.length === 0) return undefined
  return children.map((child: unknown, index) =>
    isDefinition(child) ? (
      // The definitions of one answer keep their places.
      // oxlint-disable-next-line react/no-array-index-key
      <Renderer key={index} definition={child} />
    ) : (
      toText(child)
    )
  )
}

const isDefinition = (child: unknown): child is LlmUIComponent =>
  typeof child === "object" && child !== null && "name" in child

const toText = (child: unknown): ReactNode =>
  typeof child === "string" || typeof child === "number" ? child : undefined
