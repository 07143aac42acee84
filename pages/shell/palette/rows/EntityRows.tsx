/*
 * Gives the rows of every entity source one look and one way of being identified. A row's value is
 * built from its source and id, or from its source and a footer name, and that value is what
 * createCmdkFilter reads back to place it. The title is only for display, so finding and ordering
 * the entities has to be done before they are drawn here.
 */
import type { ComponentProps, ReactNode } from "react"
import {
  cn,
  IconMagnifier,
  SivoCommandGroup,
  SivoCommandItem,
  SivoCommandItemLeadIcon,
  SivoTypographySpan
} from "../../../base/design-system/index.ts"
import { entityFooterValue, entityResultValue } from "./entityValues.ts"

/** What was found in one source. */
export function CmdkEntityGroup({
  className,
  ...groupProps
}: ComponentProps<typeof SivoCommandGroup>) {
  return (
    <SivoCommandGroup
      {...groupProps}
      className={cn("[&_[cmdk-group-items]]:flex [&_[cmdk-group-items]]:flex-col", className)}
    />
  )
}

/** Icons of all sizes stand in the same place. */
export const CmdkEntityIcon = ({ className, ...spanProps }: ComponentProps<"span">) => (
  <span
    {...spanProps}
    data-icon
    className={cn("flex size-4 shrink-0 items-center justify-center text-muted", className)}
  />
)

export interface CmdkEntityRowProps {
  /**
   * Part of the row's value, which is split at colons, so it must not hold one itself. The id
   * comes last and may.
   */
  readonly source: string
  readonly id: string
  readonly icon: ReactNode
  readonly title: ReactNode
  /** Beside the title, as long as there is room. */
  readonly detail?: ReactNode
  readonly isFaded?: boolean
  readonly onSelect: () => void
}

export function CmdkEntityRow({
  source,
  id,
  icon,
  title,
  detail,
  isFaded = false,
  onSelect
}: CmdkEntityRowProps) {
  // Any detail but undefined makes the title stop being the last child, which caps it at 75% of
  // the width and leaves room beside it.
  return (
    <SivoCommandItem
      value={entityResultValue(source, id)}
      className={cn(isFaded && "opacity-45")}
      onSelect={onSelect}
    >
      <CmdkEntityIcon>{icon}</CmdkEntityIcon>
      <span dir="auto" className="max-w-full shrink-0 truncate [&:not(:last-child)]:max-w-[75%]">
        {title}
      </span>
      {detail !== undefined && (
        <SivoTypographySpan variant="subtle" className="min-w-0 truncate">
          {detail}
        </SivoTypographySpan>
      )}
    </SivoCommandItem>
  )
}

export interface CmdkSeeAllItemProps {
  readonly source: string
  readonly label: string
  readonly onSelect: () => void
}

/** Leads from the few rows of a group to all of them. */
export function CmdkSeeAllItem({ source, label, onSelect }: CmdkSeeAllItemProps) {
  // A footer scores 0.25 and a result 0.75, so this row sorts below the results of its own source.
  return (
    <SivoCommandItem value={entityFooterValue(source, "see-all")} onSelect={onSelect}>
      <SivoCommandItemLeadIcon icon={IconMagnifier} />
      <span className="truncate text-muted">{label}</span>
    </SivoCommandItem>
  )
}
