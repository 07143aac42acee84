import { useLayoutEffect, useRef } from "react"

const ISOLATED_SVG_BASE_STYLE = `
:host { display: block; }
svg { display: block; width: 100%; height: 100%; max-width: none; }
`

/** Draws a cleaned drawing in a tree of its own: its styles stay in, those of the page stay out. */
export function IsolatedSvgMarkup({ svg }: { readonly svg: string }) {
  const host = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const tree = host.current!.shadowRoot ?? host.current!.attachShadow({ mode: "open" })
    tree.innerHTML = `<style>${ISOLATED_SVG_BASE_STYLE}</style>${svg}`
  }, [svg])
  return <div ref={host} data-isolated-svg-host className="size-full" />
}
