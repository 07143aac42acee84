import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { classifyProps, DYNAMIC, STATIC } from "./classifyProps.ts"
import { cn, type ClassName } from "./cn.ts"
import { toOptionKey } from "./optionKey.ts"
import { createPropsNode, walkKey } from "./propsCache.ts"
import {
  emptyRecipe,
  extendRecipe,
  recipeFromComponent,
  slotClasses,
  type CompoundRule,
  type CompoundSlotRule,
  type OptionClasses,
  type Recipe
} from "./recipe.ts"
import { snapshotStatic, type CompiledVariant, type StaticSnapshot } from "./staticSnapshot.ts"

type Slots = Readonly<Record<string, ClassName>>
type SlotName<S> = "base" | Extract<keyof S, string>
type Variants<S> = Readonly<Record<string, Readonly<Record<string, OptionClasses<SlotName<S>>>>>>

/** What a caller writes to select an option: true and false for "true" and "false", 2 for "2". */
type OptionValue<Option> = Option extends "true" | "false"
  ? boolean
  : Option extends `${infer Digits extends number}`
    ? Digits
    : Option

/** A variant without options takes any plain value: only compound rules look at it. */
type VariantValue<Options> = keyof Options extends never
  ? string | number | boolean
  : OptionValue<keyof Options>

type Selection<V> = { readonly [Key in keyof V]?: VariantValue<V[Key]> | null | undefined }
type Conditions<V> = {
  readonly [Key in keyof V]?: VariantValue<V[Key]> | readonly VariantValue<V[Key]>[]
}
type RecipeProps<V> = Selection<V> & { readonly className?: ClassName }

export interface RecipeFunction<V, S> extends Recipe {
  (
    props?: RecipeProps<V>
  ): keyof S extends never
    ? string
    : { readonly [Slot in SlotName<S>]: (props?: RecipeProps<V>) => string }
}

/** The variants of a recipe as props of a component: `VariantProps<typeof badgeVariants>`. */
export type VariantProps<R> = R extends RecipeFunction<infer V, infer _> ? Selection<V> : never

/**
 * Makes a recipe: a function from a component's props to its class names.
 *
 * Without `slots` it returns one class text. With `slots` it returns a function for each slot and
 * for `base`, which takes further props: `styles.base({ size: "sm", className })`. The caller's
 * `className` comes last and wins.
 */
export function tv<
  const V extends Variants<S> = {},
  const S extends Slots = {},
  ParentV = {},
  ParentS = {}
>(recipe: {
  /** A recipe whose classes and variants come before these. */
  readonly extend?: RecipeFunction<ParentV, ParentS>
  readonly base?: ClassName
  readonly slots?: S
  readonly variants?: V
  readonly defaultVariants?: Selection<ParentV & V>
  readonly compoundVariants?: readonly (Conditions<ParentV & V> & {
    readonly class: OptionClasses<SlotName<ParentS & S>>
  })[]
  readonly compoundSlots?: readonly (Conditions<ParentV & V> & {
    readonly slots: readonly SlotName<ParentS & S>[]
    readonly class: ClassName
  })[]
}): RecipeFunction<ParentV & V, ParentS & S>
export function tv({
  extend,
  ...own
}: Partial<Recipe> & { readonly extend?: Recipe }): RecipeFunction<{}, {}> {
  const parent = extend ? recipeFromComponent(extend) : emptyRecipe()
  const recipe = extendRecipe(parent, recipeFromComponent(own))
  const compiled = new CompiledRecipe(recipe)
  const resolve = (props?: Props) => compiled.resolve(props)
  return Object.assign(resolve, recipe) as RecipeFunction<{}, {}>
}

type Props = Readonly<Record<string, unknown>>
type Styles = Readonly<Record<string, (props?: Props) => string>>

/** Reused for every class text, so that a first render makes no lists to throw away. */
const partsScratch: ClassName[] = []

class CompiledRecipe {
  private readonly recipe: Recipe
  private readonly variants: readonly CompiledVariant<OptionClasses>[]
  private readonly rules: readonly CompiledRule[]
  /** Props that compound rules look at without being variants. */
  private readonly conditions: Readonly<Record<string, boolean>>
  /** The variants' names, then the conditions'. An option key stands at the same place in its list. */
  private readonly propKeys: readonly string[]
  private readonly defaults: StaticSnapshot<OptionClasses>
  private readonly defaultKeys: readonly string[]
  private readonly cache = createPropsNode<string | Styles>()
  private staticResult: string | Styles | undefined

  constructor(recipe: Recipe) {
    const rules = [...recipe.compoundVariants, ...recipe.compoundSlots]
    const conditionKeys = rules
      .flatMap((rule) => Object.keys(rule))
      .filter((key) => key !== "class" && key !== "slots" && !Object.hasOwn(recipe.variants, key))
    this.recipe = recipe
    this.variants = Object.entries(recipe.variants).map(([key, values]) => ({
      key,
      isEmpty: Object.keys(values).length === 0,
      values
    }))
    this.conditions = Object.fromEntries(conditionKeys.map((key) => [key, true]))
    this.propKeys = [...Object.keys(recipe.variants), ...Object.keys(this.conditions)]
    this.rules = rules.map((rule) => compileRule(rule, this.propKeys))
    this.defaults = { defaults: [], optionKeys: [], options: [], conditionDefaults: [] }
    snapshotStatic(this.variants, recipe.defaultVariants, this.defaults, this.propKeys)
    this.defaultKeys = [
      ...this.defaults.optionKeys,
      ...this.defaults.conditionDefaults.map(toOptionKey)
    ]
  }

  resolve(props: Props = {}): string | Styles {
    const { variants, defaultVariants } = this.recipe
    const kind = classifyProps(props, variants, defaultVariants, () => this.conditions)
    const result =
      kind === DYNAMIC
        ? this.resolveDynamic(props, this.defaultKeys)
        : (this.staticResult ??= this.makeResult(this.defaultKeys))
    return kind === STATIC ? result : withOverride(result, props["className"] ?? props["class"])
  }

  /** `fallbacks` holds an option key for every prop that `props` leaves out. */
  private resolveDynamic(props: Props, fallbacks: readonly string[]): string | Styles {
    const { propKeys } = this
    const optionKeyAt = (index: number): string => {
      const value = props[propKeys[index]!]
      return value === undefined ? fallbacks[index]! : toOptionKey(value)
    }
    let node = this.cache
    // Runs for each element that is drawn, and mostly finds what it made before: so it makes nothing.
    for (let index = 0; index < propKeys.length; index++) {
      node = walkKey(node, optionKeyAt(index), props[propKeys[index]!] === undefined, true)
    }
    if (!node.hasLeaf) {
      node.leaf = this.makeResult(propKeys.map((_, index) => optionKeyAt(index)))
      node.hasLeaf = true
    }
    return node.leaf as string | Styles
  }

  private makeResult(optionKeys: readonly string[]): string | Styles {
    const slots = Object.keys(this.recipe.slots)
    if (slots.length === 0) return this.classText("base", optionKeys)
    const styles: Record<string, (props?: Props) => string> = {}
    for (const slot of ["base", ...slots]) {
      let ownText: string | undefined
      styles[slot] = (props = {}) => {
        const text = this.propKeys.some((key) => props[key] !== undefined)
          ? (this.resolveDynamic(props, optionKeys) as Styles)[slot]!()
          : (ownText ??= this.classText(slot, optionKeys))
        return props["className"] ? cn(text, props["className"] as ClassName) : text
      }
    }
    return styles
  }

  private classText(slot: string, optionKeys: readonly string[]): string {
    partsScratch.push(slot === "base" && this.recipe.base, getOwn(this.recipe.slots, slot))
    for (const [index, variant] of this.variants.entries()) {
      const classes =
        optionKeys[index] === this.defaults.optionKeys[index]
          ? this.defaults.options[index]
          : getOwn(variant.values, optionKeys[index] as string)
      partsScratch.push(slotClasses(classes, slot))
    }
    for (const rule of this.rules) {
      if (rule.matches(optionKeys)) partsScratch.push(slotClasses(rule.classes, slot))
    }
    const text = cn(partsScratch)
    partsScratch.length = 0
    return text
  }
}

interface CompiledRule {
  readonly classes: OptionClasses
  readonly matches: (optionKeys: readonly string[]) => boolean
}

function compileRule(
  { class: classes, slots, ...wanted }: CompoundRule | CompoundSlotRule,
  propKeys: readonly string[]
): CompiledRule {
  const tests = Object.entries(wanted).map(([key, values]) => ({
    index: propKeys.indexOf(key),
    allowed: [values].flat().map(toOptionKey)
  }))
  return {
    classes: Array.isArray(slots)
      ? Object.fromEntries(slots.map((slot: string) => [slot, classes as ClassName]))
      : classes,
    matches: (optionKeys) =>
      tests.every(({ index, allowed }) => allowed.includes(optionKeys[index] as string))
  }
}

function withOverride(result: string | Styles, override: unknown): string | Styles {
  if (!override) return result
  const className = override as ClassName
  if (typeof result === "string") return cn(result, className)
  const base = result["base"]!
  return {
    ...result,
    base: (props) => base({ ...props, className: [className, props?.["className"] as ClassName] })
  }
}
