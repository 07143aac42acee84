import type { SourceColor } from "../colours/SourceColor.ts"
import type { SourceFill } from "../paint/SourceFill.ts"
import type { RawSidecar } from "./RawSidecar.ts"

export type Background =
  | { readonly kind: "fill"; readonly fill: SourceFill }
  | {
      readonly kind: "styleReference"
      /** From 1001 on an entry of the theme's background fills, else one of its fills. */
      readonly index: number
      readonly color: SourceColor
    }
  | { readonly kind: "raw"; readonly raw: RawSidecar }
