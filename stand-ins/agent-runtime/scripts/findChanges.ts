import { applyChanges, type Change } from "../tools/files/editFile.ts"

/**
 * What an editor has to replace to get from one text to another with as many lines. Each old passage
 * gets as many lines around it as it needs to stand in the text only once.
 */
export function findChanges(before: string, after: string): readonly Change[] {
  const [old, next] = [before.split("\n"), after.split("\n")]
  const passages: { from: number; to: number }[] = []
  for (const index of old.keys()) {
    const last = passages.at(-1)
    if (old[index] === next[index] || (last && index < last.to)) continue
    const passage = widen(before, old, index)
    // It may reach back into the one before.
    if (last && passage.from < last.to) {
      last.from = Math.min(last.from, passage.from)
      last.to = passage.to
    } else passages.push(passage)
  }
  const changes = passages.map(({ from, to }) => ({
    oldString: old.slice(from, to).join("\n"),
    newString: next.slice(from, to).join("\n")
  }))
  return isRight(before, after, changes) ? changes : [{ oldString: before, newString: after }]
}

function widen(
  text: string,
  lines: readonly string[],
  index: number
): { from: number; to: number } {
  for (let reach = 0; ; reach = reach * 2 + 1) {
    const from = Math.max(0, index - reach)
    const to = Math.min(lines.length, index + reach + 1)
    const passage = lines.slice(from, to).join("\n")
    if (to - from === lines.length || isOnce(text, passage)) return { from, to }
  }
}

const isOnce = (text: string, passage: string): boolean =>
  passage !== "" && text.indexOf(passage) === text.lastIndexOf(passage)

/** A new passage may contain a later one's old text. */
function isRight(before: string, after: string, changes: readonly Change[]): boolean {
  try {
    return applyChanges(before, changes).text === after
  } catch {
    return false
  }
}
