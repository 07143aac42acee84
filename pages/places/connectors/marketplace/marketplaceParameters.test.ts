/*
 * Follows an address's query from its parsed names to the first values of a template's fields. One
 * template with a select, a text and a secret serves the table of cases.
 */
import { expect, it } from "vitest"
import type { StoreParameter } from "#shared/records/connectors/StoreIntegration.ts"
import { aTemplate } from "../../../parts/connectors/examples/aTemplate.ts"
import {
  computePrefillParameters,
  getInitialParameterValue,
  getMarketplaceSearchParams
} from "./marketplaceParameters.ts"

const pier: StoreParameter = {
  key: "pier",
  type: "select",
  options: [{ value: "north" }, { value: "south" }]
}
const port: StoreParameter = { key: "port", type: "text" }
const token: StoreParameter = { key: "token", type: "secret" }
const ferry = aTemplate({ parameters: [pier, port, token] })

it("gives all values of a name that an address has several times", () => {
  expect(getMarketplaceSearchParams("port=1&pier=north&port=2&port=")).toEqual(
    new Map<string, unknown>([
      ["port", ["1", "2", ""]],
      ["pier", "north"]
    ])
  )
})

// The first case has no query, so the select takes its first option. In the second, the first of
// two ports wins and the token is dropped. In the third, "west" is no option and gives way to
// "north".
it.each<[string, readonly string[]]>([
  ["", ["north", "", ""]],
  ["pier=south&port=7&port=8&token=secret", ["south", "7", ""]],
  ["pier=west&port=", ["north", "", ""]]
])("fills in from “%s” what belongs there", (search, values) => {
  const prefilled = computePrefillParameters(ferry, getMarketplaceSearchParams(search))
  expect(prefilled.has("token")).toBe(false)
  expect(
    ferry.parameters.map((parameter) => getInitialParameterValue(parameter, prefilled))
  ).toEqual(values)
})

// Bypasses the prefilling on purpose, since the initial value must refuse a secret by itself.
it("never begins with a secret that somebody else has chosen", () => {
  expect(getInitialParameterValue(token, new Map([["token", "secret"]]))).toBe("")
})
