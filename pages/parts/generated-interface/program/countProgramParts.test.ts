/*
 * Checks the count against the limit from both sides: short programs that outgrow it once written
 * out, and a long one that doesn't.
 */
import { expect, it } from "vitest"
import { countProgramParts, MAX_PROGRAM_PARTS } from "./countProgramParts.ts"

const lines = (count: number, write: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => write(index)).join("\n")
/**
 * Has 201 items, so a loop within a loop repeats its content 40,401 times.
 */
const list = `[${"1, ".repeat(200)}1]`

it.each([
  {
    when: "each line uses the next one twice",
    program: lines(40, (i) => `s${i} = Row([s${i + 1}, s${i + 1}])`)
  },
  {
    when: "loops stand in loops",
    program: `root = @Each(${list}, "a", @Each(${list}, "b", Badge(a + b)))`
  },
  {
    when: "a loop repeats a line with another loop",
    program: `root = Row(rows)\nrows = @Each(${list}, "a", cells)\ncells = @Each(${list}, "b", Badge(b))`
  }
])("finds out that a program grows too large when $when", ({ program }) => {
  expect(countProgramParts(program)).toBeGreaterThan(MAX_PROGRAM_PARTS)
})

it("lets long programs pass that stay as they are", () => {
  const names = lines(800, (i) => `s${i},`).replaceAll("\n", " ")
  // Names inside the quotes are text and must not count as references. Each of the 800 lines then
  // adds 4 parts, about 4,000 with the list.
  const program = `root = Column([${names}])\n${lines(800, (i) => `s${i} = Badge("root = s1, s1, s1 (", "info")`)}`
  expect(countProgramParts(program)).toBeLessThan(MAX_PROGRAM_PARTS)
})
