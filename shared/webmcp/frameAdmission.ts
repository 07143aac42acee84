/**
 * Whether the frame that holds a window lets its document use "tools", by the frame's `allow`. Without a
 * word on it, only documents of the owner's own origin may.
 */
export function childAllowed(owner: Document, child: Window, origin: string): boolean {
  const frame = searchFrames(owner, child)
  if (!frame) return false
  const ownOrigin = owner.defaultView?.origin
  const sources = readToolsSources(frame.getAttribute("allow") ?? "")
  if (!sources) return isSameOrigin(origin, ownOrigin)
  if (sources.includes("'none'")) return false
  return sources.some(
    (source) =>
      source === "*" ||
      source === origin ||
      (source === "'self'" && isSameOrigin(origin, ownOrigin)) ||
      (source === "'src'" && isSameOrigin(origin, readSourceOrigin(frame, owner)))
  )
}

/** The frame that holds a window, also where open shadow roots hide it. */
export function searchFrames(root: Document | ShadowRoot, child: Window): Element | undefined {
  for (const frame of root.querySelectorAll<HTMLIFrameElement>("iframe, frame")) {
    if (frame.contentWindow === child) return frame
  }
  for (const { shadowRoot } of root.querySelectorAll("*")) {
    const frame = shadowRoot && searchFrames(shadowRoot, child)
    if (frame) return frame
  }
  return undefined
}

/** Documents without an origin all call themselves "null", and are strangers. */
const isSameOrigin = (one: string, other: string | undefined): boolean =>
  one === other && one !== "null"

/** "camera; tools https://a.example" names one. */
function readToolsSources(allow: string): readonly string[] | undefined {
  for (const directive of allow.split(";")) {
    const [feature, ...sources] = directive.trim().split(/\s+/)
    if (feature === "tools") return sources.length > 0 ? sources : ["'src'"]
  }
  return undefined
}

function readSourceOrigin(frame: Element, owner: Document): string | undefined {
  const address = frame.getAttribute("src")
  if (address === null || frame.hasAttribute("srcdoc")) return owner.defaultView?.origin
  const url = URL.parse(address, owner.baseURI)
  return url?.protocol === "about:" ? owner.defaultView?.origin : url?.origin
}
