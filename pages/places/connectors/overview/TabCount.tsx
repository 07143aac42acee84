export interface TabCountProps {
  /** Undefined while it is unknown. */
  readonly count: number | undefined
}

/** After the name of a tab: how many connectors are in it. */
export const TabCount = ({ count }: TabCountProps) =>
  count === undefined ? null : <span className="ms-1.5 text-subtle tabular-nums">{count}</span>
