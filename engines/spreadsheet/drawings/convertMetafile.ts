import { convertMetafileToSvg } from "../../metafile/index.ts"

/** Nothing for what is no metafile. A file of its own: what plays the records of metafiles is large. */
export async function convertMetafile(
  bytes: Uint8Array
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const svg = await convertMetafileToSvg(bytes)
  return svg === null ? undefined : new TextEncoder().encode(svg)
}
