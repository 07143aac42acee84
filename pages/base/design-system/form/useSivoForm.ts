/*
 * Wraps the form library's hook so that a form can be checked by a schema instead of a resolver.
 */
import { useMemo } from "react"
import { useForm, type FieldValues, type UseFormProps, type UseFormReturn } from "react-hook-form"
import { schemaResolver, type FormSchema } from "./schemaResolver.ts"

type LibraryOptions<Values extends FieldValues, Output> = UseFormProps<Values, unknown, Output>

/**
 * Allows undefined for each option, so a component can pass on props it may not have been given,
 * as `SchemaForm` does with `mode`.
 */
export type SivoFormOptions<Values extends FieldValues, Output> = {
  readonly [Option in keyof LibraryOptions<Values, Output>]?:
    | LibraryOptions<Values, Output>[Option]
    | undefined
} & {
  /** Checks the values, and turns them into what the form hands on. Goes before `resolver`. */
  readonly schema?: FormSchema<Values, Output> | undefined
}

export type SivoFormState<Values extends FieldValues, Output = Values> = UseFormReturn<
  Values,
  unknown,
  Output
>

export function useSivoForm<Values extends FieldValues = FieldValues, Output = Values>({
  schema,
  resolver: ownResolver,
  ...formOptions
}: SivoFormOptions<Values, Output>): SivoFormState<Values, Output> {
  // Stays the same function while the schema does. A schema built anew in each render would make a
  // new resolver each time.
  const resolver = useMemo(
    () => (schema ? schemaResolver(schema) : ownResolver),
    [schema, ownResolver]
  )
  return useForm({ ...formOptions, resolver } as LibraryOptions<Values, Output>)
}
