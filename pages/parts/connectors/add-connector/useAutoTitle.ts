import { useState } from "react"
import type { FieldPath, FieldValues, Path, PathValue } from "react-hook-form"
import type { SivoFormState } from "../../../base/design-system/index.ts"
import { tryToExtractConnectorTitleFromUrl } from "../model/connectorTitle.ts"

/** Names a connector after its address until the user writes a title of their own. */
export function useAutoTitle<Values extends FieldValues, Output>(
  form: SivoFormState<Values, Output>,
  titleName: FieldPath<Values>,
  serverName: FieldPath<Values>
) {
  const [isEdited, setIsEdited] = useState(false)
  const refreshAutoTitle = (server: string): void => {
    if (isEdited) return
    // A server on this machine has no name, but a port that tells it from others.
    const title = tryToExtractConnectorTitleFromUrl(server) ?? URL.parse(server)?.host ?? ""
    form.setValue(titleName, title as PathValue<Values, Path<Values>>, {
      // Nobody is told that a name is missing while they still type the address.
      shouldValidate: title !== "" || form.formState.isSubmitted
    })
  }
  const titleInputProps = form.register(titleName, {
    onChange(event: { readonly target: { readonly value: string } }) {
      setIsEdited(event.target.value.trim() !== "")
    },
    onBlur(event: { readonly target: { readonly value: string } }) {
      if (event.target.value.trim() === "") refreshAutoTitle(form.getValues(serverName))
    }
  })
  return { refreshAutoTitle, titleInputProps }
}
