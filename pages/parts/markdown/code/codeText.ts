import type { ReactNode } from "react"

/** The text of code as its renderer gets it. Elements have none. */
export function getCodeText(children: ReactNode): string {
  if (Array.isArray(children)) return children.map(getCodeText).join("")
  return typeof children === "object" || children === undefined ? "" : String(children)
}

interface CodeProps {
  readonly children?: ReactNode
  readonly node?: unknown
}

/** The text and all else is the same. A new node for the same code is no reason to draw it again. */
export function areCodeBlockPropsEqual(previous: CodeProps, next: CodeProps): boolean {
  const { children: previousCode, node: _previousNode, ...previousProps } = previous
  const { children: nextCode, node: _nextNode, ...nextProps } = next
  const names = Object.keys(previousProps) as (keyof typeof previousProps)[]
  return (
    names.length === Object.keys(nextProps).length &&
    names.every((name) => name in nextProps && Object.is(previousProps[name], nextProps[name])) &&
    getCodeText(previousCode) === getCodeText(nextCode)
  )
}
