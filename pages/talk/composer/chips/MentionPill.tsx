import { cn } from "../../../base/design-system/index.ts"

export interface MentionPillProps {
  readonly label: string
  readonly isSelected: boolean
  /** Stands on the element as data attributes: `botId` as `data-bot-id`. */
  readonly [data: string]: string | boolean
}

/** Somebody or something that a text mentions. */
export function MentionPill({ label, isSelected, ...data }: MentionPillProps) {
  const attributes = Object.entries(data).map(([name, value]) => [
    `data-${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`,
    String(value)
  ])
  return (
    <span
      {...Object.fromEntries(attributes)}
      contentEditable={false}
      className={cn(
        "rounded-full bg-state-brand px-1.5 py-px text-brand",
        isSelected && "ring-2 ring-focus"
      )}
    >
      {label}
    </span>
  )
}
