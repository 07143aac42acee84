import { getOwn } from "#shared/helpers/values/getOwn.ts"
import { toOptionKey } from "./optionKey.ts"

/** One variant of a recipe, ready for look-up. */
export interface CompiledVariant<Classes> {
  readonly key: string
  /** Has no options: the variant exists for compound rules only. */
  readonly isEmpty: boolean
  readonly values: Readonly<Record<string, Classes>>
}

/** What a recipe's defaults select: lists side by side, one entry a variant. */
export interface StaticSnapshot<Classes> {
  readonly defaults: unknown[]
  readonly optionKeys: string[]
  readonly options: (Classes | undefined)[]
  /** Defaults of the condition props that are no variants. */
  readonly conditionDefaults: unknown[]
}

/** Fills `snapshot` in place. `propKeys` holds the variants' keys first, then the conditions'. */
export function snapshotStatic<Classes>(
  variants: readonly CompiledVariant<Classes>[],
  defaultVariants: Readonly<Record<string, unknown>>,
  snapshot: StaticSnapshot<Classes>,
  propKeys: readonly string[]
): void {
  for (const [index, variant] of variants.entries()) {
    const optionKey = defaultOptionKey(defaultVariants, variant.key)
    snapshot.defaults[index] = getOwn(defaultVariants, variant.key)
    snapshot.optionKeys[index] = optionKey
    snapshot.options[index] = variant.isEmpty ? undefined : getOwn(variant.values, optionKey)
  }
  snapshot.conditionDefaults.length = 0
  for (const key of propKeys.slice(variants.length)) {
    snapshot.conditionDefaults.push(getOwn(defaultVariants, key))
  }
}

function defaultOptionKey(defaultVariants: Readonly<Record<string, unknown>>, key: string): string {
  return toOptionKey(getOwn(defaultVariants, key))
}
