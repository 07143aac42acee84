/*
 * Shows a loader while a picture is being made, with the prompt beneath it if there is one.
 */
import { SivoTaskLoader } from "../../../base/design-system/index.ts"

/** Stands where the picture will be. */
export function GenerateImageDetails({ prompt }: { readonly prompt?: string | undefined }) {
  return (
    <div className="flex flex-col gap-2 text-ui-sm text-muted">
      <SivoTaskLoader variant="generating_image" iconSize={96} />
      {prompt && (
        <p dir="auto" className="wrap-anywhere">
          {prompt}
        </p>
      )}
    </div>
  )
}
