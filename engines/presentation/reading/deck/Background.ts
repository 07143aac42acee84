import type { SourceColor } from "../../../office-files/index.ts"
import type { RawSidecar } from "../origin/RawSidecar.ts"
import type { SourceFill } from "../paint/SourceFill.ts"

export type Background =
  | { readonly kind: "fill"; readonly fill: SourceFill }
  | {
      readonly kind: "styleReference"
      /** From 1001 on an entry of the theme's background fills, else one of its fills. */
      readonly index: number
      readonly color: SourceColor
    }
  | { readonly kind: "raw"; readonly raw: RawSidecar }
