import { memo, type ComponentType, type ReactNode } from "react"
import type { ComponentSpec } from "#shared/records/generated-ui/componentSpecs.ts"

type ModelProps = Readonly<Record<string, unknown>> & { readonly children?: ReactNode }

/**
 * A component for props that a model wrote. Those that don't fit are left out, and so is a component
 * that then lacks what it needs: a slip costs one piece, not the answer.
 */
export function withCheckedProps(
  { props: schema }: ComponentSpec,
  Component: ComponentType<any>
): ComponentType<ModelProps> {
  const fields = Object.entries(schema.shape) as [string, Field][]
  return memo(function CheckedComponent({ children, ...given }: ModelProps) {
    const props: Record<string, unknown> = {}
    for (const [name, field] of fields) {
      // Programs fill the places of absent props with null.
      const value = Object.hasOwn(given, name) ? (given[name] ?? undefined) : undefined
      if (value !== undefined && field.safeParse(value).success) props[name] = value
      else if (!field.safeParse(undefined).success) return null
    }
    return <Component {...props}>{children}</Component>
  })
}

interface Field {
  readonly safeParse: (value: unknown) => { readonly success: boolean }
}
