import type {
  StoreIntegration,
  StoreParameter
} from "#shared/records/connectors/StoreIntegration.ts"

/** A name that occurs several times has all its values, in their order. */
export type MarketplaceSearchParams = ReadonlyMap<string, string | readonly string[]>

/** By the key of the parameter. */
export type ParameterValues = ReadonlyMap<string, string>

export function getMarketplaceSearchParams(searchString: string): MarketplaceSearchParams {
  const search = new URLSearchParams(searchString)
  return new Map(
    [...new Set(search.keys())].map((name) => {
      const values = search.getAll(name)
      return [name, values.length > 1 ? values : values[0]!]
    })
  )
}

/** What an address gives for the parameters of a template. A secret doesn't belong there. */
export function computePrefillParameters(
  integration: StoreIntegration | null,
  searchParams: MarketplaceSearchParams
): ParameterValues {
  const parameters = integration?.parameters.filter(({ type }) => type !== "secret") ?? []
  return new Map(
    parameters.flatMap(({ key }) => {
      const value = firstValue(searchParams.get(key))
      return value ? [[key, value] as const] : []
    })
  )
}

/** The empty text when somebody has to say it. */
export function getInitialParameterValue(
  { key, type, options = [] }: StoreParameter,
  prefilled: ParameterValues
): string {
  const value = prefilled.get(key) ?? ""
  if (type === "secret") return ""
  if (type !== "select" || options.some((option) => option.value === value)) return value
  return options[0]?.value ?? ""
}

const firstValue = (value: string | readonly string[] | undefined): string | undefined =>
  typeof value === "string" ? value : value?.[0]
