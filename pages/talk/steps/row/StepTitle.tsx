import { cn } from "../../../base/design-system/index.ts"
import { withoutIsolation } from "../../../base/i18n/index.ts"
import type { StepObject } from "../titles/getStepObject.ts"

interface StepTitleProps {
  readonly title: string
  readonly object: StepObject | null
}

/**
 * The title with what it is about in ink, wherever a language puts that. A long name gives way to the other words, which
 * in many languages tell at the end what was done.
 */
export function StepTitle({ title: isolated, object }: StepTitleProps) {
  // The name gets an element of its own.
  const title = withoutIsolation(isolated)
  const start = object?.name ? title.indexOf(object.name) : -1
  if (!object || start === -1) return title
  return (
    <span className="inline-flex max-w-full items-baseline whitespace-pre">
      <span>{title.slice(0, start)}</span>
      <span
        title={object.name}
        className={cn(
          "min-w-0 truncate text-default",
          object.isCode && "mx-0.5 font-mono text-code"
        )}
      >
        {object.name}
      </span>
      <span>{title.slice(start + object.name.length)}</span>
    </span>
  )
}
