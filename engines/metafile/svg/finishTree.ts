/*
 * Turns a recorded drawing into one `svg` node: the image nodes get their pictures as data URLs,
 * then definitions and body go under the root. The `href` is written into the context's own nodes,
 * while groups are copied. A picture that cannot be encoded rejects the whole call.
 */
import { bytesToBase64 } from "../codecs/base64.ts"
import { encodePng } from "../codecs/encodePng.ts"
import type { ImagePayload } from "./ImagePayload.ts"
import type { SvgDrawing } from "./SvgDrawing.ts"
import type { SvgNode } from "./SvgNode.ts"

/** The whole document, with the pictures of its images written into it. */
export async function finishTree(context: SvgDrawing, includeSize: boolean): Promise<SvgNode> {
  const { defs, body, images, canvas } = context
  const urls = new Map<ImagePayload, string>()
  // One after the other: packing hundreds at once takes more memory than all of them.
  for (const { node, payload } of images) {
    // Keyed by the payload object, so a picture drawn many times is packed once.
    const url = urls.get(payload) ?? (await dataUrl(payload))
    urls.set(payload, url)
    node.attrs["href"] = url
  }
  const size = includeSize ? { width: canvas.width, height: canvas.height } : {}
  return {
    tag: "svg",
    attrs: {
      xmlns: "http://www.w3.org/2000/svg",
      ...size,
      viewBox: `0 0 ${canvas.width} ${canvas.height}`,
      style: "isolation:isolate"
    },
    children: [
      ...(defs.length > 0 ? [{ tag: "defs", attrs: {}, children: defs }] : []),
      ...withoutEmptySlots(body)
    ]
  }
}

async function dataUrl(payload: ImagePayload): Promise<string> {
  const encoded = payload.kind === "encoded"
  const bytes = encoded
    ? payload.bytes
    : await encodePng(payload.data, payload.width, payload.height)
  return `data:${encoded ? payload.mime : "image/png"};base64,${bytesToBase64(bytes)}`
}

/**
 * Children come first, so a group that holds nothing but empty groups goes too, whatever clip or
 * style it has. Groups within `defs` don't pass through here.
 */
function withoutEmptySlots(nodes: readonly SvgNode[]): SvgNode[] {
  return nodes
    .map((node) =>
      node.tag === "g" ? { ...node, children: withoutEmptySlots(node.children ?? []) } : node
    )
    .filter((node) => node.tag !== "g" || node.children!.length > 0)
}
