import type { NodeRow } from "./treeRows.ts"

/** The row that a key leads to from the one at `index`. */
export function findNextRow(
  rows: readonly NodeRow[],
  index: number,
  key: string
): NodeRow | undefined {
  if (key === "ArrowDown") return rows[index + 1]
  if (key === "ArrowUp") return rows[index - 1]
  if (key === "Home") return rows[0]
  if (key === "End") return rows.at(-1)
  if (key === "ArrowLeft") return findParentRow(rows, index)
  if (key.length !== 1) return undefined
  // A letter leads to the next name that begins with it.
  const letter = key.toLocaleLowerCase()
  return [...rows.slice(index + 1), ...rows.slice(0, index)].find(({ node }) =>
    node.name.toLocaleLowerCase().startsWith(letter)
  )
}

const findParentRow = (rows: readonly NodeRow[], index: number): NodeRow | undefined => {
  const depth = rows[index]?.node.depth ?? 0
  return rows.slice(0, index).findLast(({ node }) => node.depth < depth)
}
