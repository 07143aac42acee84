import { expect, it } from "vitest"
import {
  gapClasses,
  getLayoutClassNames,
  gridColumnsClasses,
  gridColumnsVariableClasses
} from "./layoutClasses.ts"
import {
  getNamedOrVariableClassNamesAndStyle,
  getResponsiveClassNames,
  type ResponsiveValue
} from "./responsive.ts"

it.each([
  { value: undefined, classes: undefined },
  { value: 2, classes: "gap-2" },
  { value: 0, classes: "gap-0" },
  { value: 7, classes: undefined },
  { value: { sm: 2 }, classes: "sm:gap-2" },
  { value: { md: 4, xs: 0.5 }, classes: "gap-0.5 md:gap-4" },
  { value: {}, classes: undefined }
])("a gap of $value has the classes $classes", ({ value, classes }) => {
  expect(getResponsiveClassNames(value, gapClasses)).toBe(classes)
})

it("takes a column count as a class and a template as a style property of its breakpoint", () => {
  expect(columns(undefined)).toEqual({})
  expect(columns(3)).toEqual({ className: "grid-cols-3", style: undefined })
  expect(columns({ xs: 2, md: "1fr auto" })).toEqual({
    className: "grid-cols-2 md:grid-cols-(--grid-columns-md)",
    style: { "--grid-columns-md": "1fr auto" }
  })
})

it("keeps the layout classes in their order", () => {
  expect(getLayoutClassNames({ paddingY: "xs", gap: 1, alignItems: "center" })).toEqual([
    "items-center",
    "gap-1",
    ...Array.from({ length: 6 }),
    "py-1"
  ])
})

function columns(value: ResponsiveValue<number | string> | undefined) {
  return getNamedOrVariableClassNamesAndStyle(
    value,
    gridColumnsClasses,
    gridColumnsVariableClasses,
    "--grid-columns"
  )
}
