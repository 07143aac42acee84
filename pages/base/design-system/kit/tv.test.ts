import { describe, expect, it } from "vitest"
import {
  classifyProps,
  DYNAMIC,
  STATIC,
  STATIC_WITH_OVERRIDE,
  type PropsClass
} from "./classifyProps.ts"
import { tv } from "./tv.ts"

describe("classifyProps", () => {
  const variants = { size: {}, columns: {}, isOn: {}, none: {} }
  const defaults = { size: "sm", columns: 2, none: null }
  const conditions = { isOpen: true }

  it.each<{ when: string; props: Record<string, unknown>; result: PropsClass }>([
    { when: "nothing is given", props: {}, result: STATIC },
    { when: "the default is given", props: { size: "sm" }, result: STATIC },
    { when: "a value is absent", props: { size: undefined }, result: STATIC },
    { when: "another option is given", props: { size: "lg" }, result: DYNAMIC },
    { when: "the class is empty", props: { className: "" }, result: STATIC },
    { when: "a class is given", props: { className: "mt-2" }, result: STATIC_WITH_OVERRIDE },
    { when: "a prop has no classes", props: { onClick: () => {} }, result: STATIC },
    { when: "a rule tests the prop", props: { isOpen: false }, result: DYNAMIC },
    { when: "a breakpoint record is given", props: { size: { xs: "sm" } }, result: DYNAMIC },
    { when: "false meets no default", props: { isOn: false }, result: STATIC },
    { when: "the empty text meets no default", props: { isOn: "" }, result: STATIC },
    { when: "true meets no default", props: { isOn: true }, result: DYNAMIC },
    { when: "a text names the number", props: { columns: "2" }, result: STATIC },
    { when: "null clears a default", props: { size: null }, result: DYNAMIC },
    { when: "null is the default", props: { none: null }, result: STATIC },
    { when: "the variant is inherited only", props: { toString: "x" }, result: STATIC }
  ])("$when", ({ props, result }) => {
    expect(classifyProps(props, variants, defaults, () => conditions)).toBe(result)
  })
})

describe("tv", () => {
  const box = tv({
    base: "flex p-2",
    variants: {
      size: { sm: "text-sm", lg: "text-lg" },
      isOn: { true: "font-medium", false: "font-normal" }
    },
    compoundVariants: [{ size: ["sm", "lg"], isOn: true, class: "underline" }],
    defaultVariants: { size: "sm" }
  })

  it.each([
    [{}, "flex p-2 text-sm font-normal"],
    [{ size: "lg" }, "flex p-2 text-lg font-normal"],
    [{ size: null }, "flex p-2 font-normal"],
    [{ isOn: true }, "flex p-2 text-sm font-medium underline"],
    [{ className: "p-4" }, "flex text-sm font-normal p-4"],
    [{ size: "lg", className: "block" }, "p-2 text-lg font-normal block"]
  ] as const)("%j gives %s", (props, classes) => {
    // Twice, for the second answer comes from the cache.
    expect([box(props), box(props)]).toEqual([classes, classes])
  })

  const card = tv({
    extend: box,
    slots: { icon: "size-4", label: "truncate" },
    variants: { tone: { red: { base: "bg-card", icon: "text-danger" } } },
    compoundSlots: [{ slots: ["icon", "label"], tone: "red", size: "lg", class: "self-start" }]
  })

  it("gives every slot its own classes, on top of those of the recipe that it extends", () => {
    const styles = card({ tone: "red" })
    expect(styles.base()).toBe("flex p-2 text-sm font-normal bg-card")
    expect(styles.icon({ className: "size-6" })).toBe("text-danger size-6")
    expect(styles.label({ size: "lg" })).toBe("truncate self-start")
    expect(card({ tone: "red", className: "p-0" }).base({ className: "mt-1" })).toBe(
      "flex text-sm font-normal bg-card p-0 mt-1"
    )
  })

  it("answers the same props with the same slots, so that a context stays as it is", () => {
    expect(card({ tone: "red" })).toBe(card({ tone: "red" }))
    expect(card()).toBe(card({ tone: undefined }))
  })
})
