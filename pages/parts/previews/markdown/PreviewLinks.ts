import { createContext, type ComponentProps, type ReactNode } from "react"

/** Draws a link to a web page. The page around a preview may ask before it opens one. */
export const PreviewWebLinkContext = createContext<
  ((props: ComponentProps<"a">) => ReactNode) | null
>(null)
