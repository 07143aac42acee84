import {
  get,
  set,
  type FieldErrors,
  type FieldValues,
  type Resolver,
  type ResolverResult
} from "react-hook-form"

/** A schema of any library that offers the common interface for validation, zod among them. */
export interface FormSchema<Input = unknown, Output = unknown> {
  readonly "~standard": {
    readonly validate: (
      values: unknown
    ) => ValidationResult<Output> | Promise<ValidationResult<Output>>
    readonly types?: { readonly input: Input; readonly output: Output } | undefined
  }
}

export type ValidationResult<Output> =
  | { readonly value: Output; readonly issues?: undefined }
  | { readonly issues: readonly ValidationIssue[] }

interface ValidationIssue {
  readonly message: string
  readonly path?: readonly (PropertyKey | { readonly key: PropertyKey })[] | undefined
}

/** Lets a form check its values with `schema`. */
export function schemaResolver<Input extends FieldValues, Output>(
  schema: FormSchema<Input, Output>
): Resolver<Input, unknown, Output> {
  return async (values): Promise<ResolverResult<Input, Output>> => {
    const result = await schema["~standard"].validate(values)
    if (!result.issues) return { values: result.value, errors: {} }
    return { values: {}, errors: errorsOf(result.issues) as FieldErrors<Input> }
  }
}

/** The first issue at a path wins; one on a group whose members have errors becomes its `root`. */
function errorsOf(issues: readonly ValidationIssue[]): Readonly<Record<string, unknown>> {
  const errors: Record<string, unknown> = {}
  for (const { message, path = [] } of issues) {
    const name = path
      .map((segment) => String(typeof segment === "object" ? segment.key : segment))
      .join(".")
    const error = { type: "validation", message }
    // `get` finds nothing under an empty name, which an issue with the values as a whole has.
    const known: unknown = name ? get(errors, name) : errors[name]
    if (known === undefined) set(errors, name, error)
    else if (isGroup(known)) set(errors, name ? `${name}.root` : "root", error)
  }
  return errors
}

/** Holds errors of nested fields, but none of its own. */
function isGroup(known: unknown): boolean {
  return typeof known === "object" && known !== null && !("message" in known) && !("root" in known)
}
