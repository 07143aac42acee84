import type { FieldErrors, Resolver } from "react-hook-form"
import { InvalidJsonSchema } from "#shared/helpers/json-schema/index.ts"

/** A form whose schema is wrong can't be sent by anybody. It says so instead of doing nothing. */
export function sayBrokenSchema(resolver: Resolver, message: string): Resolver {
  return async (...args) => {
    try {
      return await resolver(...args)
    } catch (error) {
      if (!(error instanceof InvalidJsonSchema)) throw error
      return { values: {}, errors: { root: { type: "schema", message } } as FieldErrors }
    }
  }
}
