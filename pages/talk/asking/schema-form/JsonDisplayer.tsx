import { SivoCodeSnippet } from "../../../base/design-system/index.ts"
import { removeMatchingFields } from "./hidden-fields/removeMatchingFields.ts"

export interface JsonDisplayerProps {
  readonly value: unknown
  /** JSON paths of what nobody needs to see. */
  readonly hiddenFields?: readonly string[] | undefined
}

/** A value to read, as JSON. */
export function JsonDisplayer({ value, hiddenFields }: JsonDisplayerProps) {
  const shown = value && hiddenFields ? removeMatchingFields(value, hiddenFields) : value
  return (
    <SivoCodeSnippet
      code={shown === undefined || shown === null ? "" : JSON.stringify(shown, null, 2)}
      language="json"
      hideHeader
      wrapLines
      className="max-h-80"
    />
  )
}
