export interface SectionHeaderProps {
  /** Of the step, from 1. */
  readonly index: number
  readonly label: string
}

/** The heading of one step of several. */
export const SectionHeader = ({ index, label }: SectionHeaderProps) => (
  <h3 className="flex items-center gap-2 text-ui-sm font-strong">
    <span className="grid size-5 shrink-0 place-items-center rounded-full bg-muted text-ui-xs">
      {index}
    </span>
    {label}
  </h3>
)
