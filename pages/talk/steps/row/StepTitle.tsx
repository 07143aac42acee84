import { cn } from "../../../base/design-system/index.ts"
import type { StepObject } from "../titles/getStepObject.ts"

interface StepTitleProps {
  readonly title: string
  readonly object: StepObject | null
}

/** The title with what it is about in ink, wherever a language puts that. */
export function StepTitle({ title, object }: StepTitleProps) {
  const start = object?.name ? title.indexOf(object.name) : -1
  if (!object || start === -1) return title
  return (
    <>
      {title.slice(0, start)}
      <span className={cn("text-default", object.isCode && "ms-0.5 font-mono text-code")}>
        {object.name}
      </span>
      {title.slice(start + object.name.length)}
    </>
  )
}
