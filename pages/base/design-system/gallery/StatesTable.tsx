import type { ReactNode } from "react"

const states = { Rest: "rest", Hover: "hover", Pressed: "pressed", Focus: "focus", Off: "off" }

const noStates: readonly string[] = []

export interface StatesTableProps {
  /** Draws the element of a row for the state with the given name. */
  readonly rows: Readonly<Record<string, (state: string) => ReactNode>>
  /** States besides those of every control, such as "Busy". */
  readonly moreStates?: readonly string[]
}

/** Variants below each other, states beside each other. "Off" is left to the rows. */
export function StatesTable({ rows, moreStates = noStates }: StatesTableProps) {
  const columns = [...Object.keys(states), ...moreStates]
  return (
    <table>
      <thead>
        <tr className="h-7 text-start text-ui-xs text-subtle">
          <th aria-label="Variant" />
          {columns.map((state) => (
            <th key={state} className="min-w-16 pe-4 text-start font-normal">
              {state}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {Object.entries(rows).map(([name, draw]) => (
          <tr key={name} className="h-10">
            <th className="pe-6 text-start text-ui-xs font-normal text-subtle">{name}</th>
            {columns.map((state) => (
              <td key={state} className="pe-4">
                <span className="contents" data-shown={states[state as keyof typeof states]}>
                  {draw(state)}
                </span>
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}
