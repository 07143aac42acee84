import { memo, useSyncExternalStore } from "react"
import { createPortal } from "react-dom"
import type { InlineViews } from "../../../editors/rich-text/index.ts"
import { InlineNode } from "../chips/InlineNode.tsx"

/** Chips, emojis and folded texts, each in the place that the editor gave it. */
export const DrawnNodes = memo(({ views }: { readonly views: InlineViews }) =>
  useSyncExternalStore(views.subscribe, views.all).map((view) =>
    createPortal(<InlineNode view={view} />, view.dom, view.key)
  )
)
