import { expect, it } from "vitest"
import * as layoutClasses from "./layoutClasses.ts"
import "../styles.css"

it("finds a rule in the stylesheet for every class that it puts together", () => {
  const rules = [...document.styleSheets].flatMap((sheet) => Array.from(sheet.cssRules))
  const stylesheet = rules.map((rule) => rule.cssText).join("\n")
  const classes = classesIn(layoutClasses)
  expect(classes).toContain("2xl:gap-x-2.5")
  expect(classes.filter((name) => !stylesheet.includes(`.${CSS.escape(name)} {`))).toEqual([])
})

function classesIn(value: unknown): string[] {
  if (typeof value === "string") return [value]
  return typeof value === "object" && value ? Object.values(value).flatMap(classesIn) : []
}
