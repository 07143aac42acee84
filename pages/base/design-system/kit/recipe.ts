import type { ClassName } from "./cn.ts"

/** The classes of one option: for the whole component, or for each slot by name. */
export type OptionClasses<Slot extends PropertyKey = string> =
  | ClassName
  | { readonly [Name in Slot]?: ClassName }

/** Adds classes when several props hold given values together; a list allows any of its values. */
export interface CompoundRule {
  readonly class: OptionClasses
  readonly [prop: string]: unknown
}

export interface CompoundSlotRule {
  readonly slots: readonly string[]
  readonly class: ClassName
  readonly [prop: string]: unknown
}

export interface Recipe {
  readonly base: ClassName
  readonly variants: Readonly<Record<string, Readonly<Record<string, OptionClasses>>>>
  readonly defaultVariants: Readonly<Record<string, unknown>>
  readonly slots: Readonly<Record<string, ClassName>>
  readonly compoundVariants: readonly CompoundRule[]
  readonly compoundSlots: readonly CompoundSlotRule[]
}

const EMPTY_ARRAY: readonly never[] = []

export function emptyRecipe(): Recipe {
  return {
    base: undefined,
    variants: {},
    defaultVariants: {},
    slots: {},
    compoundVariants: EMPTY_ARRAY,
    compoundSlots: EMPTY_ARRAY
  }
}

/** A recipe function carries its recipe as properties, so that another recipe can build on it. */
export function recipeFromComponent(component: Partial<Recipe>): Recipe {
  const empty = emptyRecipe()
  return {
    base: component.base,
    variants: component.variants ?? empty.variants,
    defaultVariants: component.defaultVariants ?? empty.defaultVariants,
    slots: component.slots ?? empty.slots,
    compoundVariants: component.compoundVariants ?? empty.compoundVariants,
    compoundSlots: component.compoundSlots ?? empty.compoundSlots
  }
}

/** Puts `own` on top of `parent`: classes of the same place are joined, own defaults win. */
export function extendRecipe(parent: Recipe, own: Recipe): Recipe {
  const variants = { ...parent.variants }
  for (const [key, options] of Object.entries(own.variants)) {
    variants[key] = mergeRecords(variants[key] ?? {}, options, joinOptions)
  }
  return {
    base: [parent.base, own.base],
    variants,
    defaultVariants: { ...parent.defaultVariants, ...own.defaultVariants },
    slots: mergeRecords(parent.slots, own.slots, (first, second) => [first, second]),
    compoundVariants: [...parent.compoundVariants, ...own.compoundVariants],
    compoundSlots: [...parent.compoundSlots, ...own.compoundSlots]
  }
}

/** The part of an option's classes that belongs to `slot`; a bare class text is the base's. */
export function slotClasses(classes: OptionClasses, slot: string): ClassName {
  if (isBySlot(classes)) return classes[slot]
  return slot === "base" ? classes : undefined
}

function joinOptions(first: OptionClasses, second: OptionClasses): OptionClasses {
  const bySlot = (classes: OptionClasses) => (isBySlot(classes) ? classes : { base: classes })
  return mergeRecords(bySlot(first), bySlot(second), (one, other) => [one, other])
}

function isBySlot(classes: OptionClasses): classes is Readonly<Record<string, ClassName>> {
  return typeof classes === "object" && classes !== null && !Array.isArray(classes)
}

function mergeRecords<Value>(
  first: Readonly<Record<string, Value>>,
  second: Readonly<Record<string, Value>>,
  join: (one: Value, other: Value) => Value
): Record<string, Value> {
  const merged = { ...first }
  for (const [key, value] of Object.entries(second)) {
    merged[key] = Object.hasOwn(first, key) ? join(first[key] as Value, value) : value
  }
  return merged
}
