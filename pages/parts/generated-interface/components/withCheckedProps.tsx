import { memo, type ComponentType, type ReactNode } from "react"
import type { z } from "zod"
import type { ComponentSpec } from "#shared/records/generated-ui/componentSpecs.ts"
import { useLocale } from "../../../base/i18n/index.ts"
import { fitToField } from "./fitToField.ts"
import { MissingPart } from "./MissingPart.tsx"

type ModelProps = Readonly<Record<string, unknown>> & { readonly children?: ReactNode }

/**
 * A component for props that a model wrote. Those that don't fit are left out, and a component that then lacks
 * what it needs leaves a word in its place: a slip costs one piece, not the answer.
 */
export function withCheckedProps(
  { props: schema }: ComponentSpec,
  Component: ComponentType<any>
): ComponentType<ModelProps> {
  const fields = Object.entries(schema.shape) as [string, z.ZodType][]
  return memo(function CheckedComponent({ children, ...given }: ModelProps) {
    const locale = useLocale()
    const props: Record<string, unknown> = {}
    for (const [name, field] of fields) {
      // Programs fill the places of absent props with null.
      const value = Object.hasOwn(given, name) ? (given[name] ?? undefined) : undefined
      const fitting = value === undefined ? undefined : fitToField(field, value, locale)
      if (fitting !== undefined) props[name] = fitting
      else if (!field.safeParse(undefined).success) return <MissingPart />
    }
    return <Component {...props}>{children}</Component>
  })
}
