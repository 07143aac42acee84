/*
 * Holds the one colour being tried and hands it, with its setter, to whatever is rendered inside,
 * so that a picker and a drawn slide can share it.
 */
import { type ReactNode, useMemo, useState } from "react"
import {
  ColorPreviewContext,
  type ColorPreview,
  type PresentationColorPreview
} from "./colorPreview.ts"

/** Stands around a slide and the pickers whose colours it shows. */
export function ColorPreviewProvider({ children }: { readonly children: ReactNode }) {
  const [preview, setPreview] = useState<ColorPreview | null>(null)
  const value = useMemo(
    (): PresentationColorPreview => ({
      preview,
      // A null pick clears the preview whatever the elements are.
      previewColorOn: (elements, pick) =>
        setPreview(
          pick && { ...pick, elementIds: elements?.map(({ elementId }) => elementId) ?? null }
        )
    }),
    [preview]
  )
  return <ColorPreviewContext value={value}>{children}</ColorPreviewContext>
}
