import { createContext, useContext, type AriaAttributes } from "react"

/** The texts around a control that speak for it, and whether what it holds is wrong. */
export interface ControlTexts {
  /** The id that the label points to; without one the control goes by `labelId`. */
  readonly controlId?: string | undefined
  readonly labelId: string
  readonly descriptionIds: string
  readonly isInvalid: boolean
}

/**
 * Given by what stands around a control: a field, a setting, or the container of a checkbox. What
 * opens over the page begins anew without it.
 */
export const ControlTextsContext = createContext<ControlTexts | null>(null)

type OwnTexts = Pick<
  AriaAttributes,
  "aria-label" | "aria-labelledby" | "aria-describedby" | "aria-invalid"
> & { readonly id?: string | undefined }

const noTexts: OwnTexts = {}

/**
 * Ties a control to the texts around it: returns the attributes to put on it, after its own. One
 * with a name of its own keeps it, for then the label around it names something else.
 */
export function useControlTexts(own: OwnTexts): OwnTexts {
  const around = useContext(ControlTextsContext)
  if (!around) return noTexts
  const isNamed = Boolean(own["aria-label"] ?? own["aria-labelledby"])
  const descriptionIds = [own["aria-describedby"], around.descriptionIds].filter(Boolean)
  return {
    id: own.id ?? (isNamed ? undefined : around.controlId),
    "aria-labelledby": isNamed ? own["aria-labelledby"] : around.labelId,
    "aria-describedby": descriptionIds.join(" ") || undefined,
    "aria-invalid": own["aria-invalid"] ?? (around.isInvalid || undefined)
  }
}
