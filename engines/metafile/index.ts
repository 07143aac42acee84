export {
  convertMetafileToDataUrl,
  convertMetafileToJpegDataUrl,
  type JpegConversionOptions
} from "./convert/convertMetafileToDataUrl.ts"
export { convertMetafileToSvg } from "./convert/convertMetafileToSvg.ts"
export type { ConversionOptions } from "./convert/ConversionOptions.ts"
export { GdiFontCollection } from "./fonts/GdiFontCollection.ts"
export { replayToSvgContext } from "./convert/replayToSvgContext.ts"
export { readImageSize } from "./codecs/sniffImage.ts"
export {
  createContinuationAccumulator,
  feedEmfPlusObjectRecord
} from "./plus-objects/feedEmfPlusObjectRecord.ts"
export { HATCH_SIZE, hatchWeight } from "./plus-brushes/hatches.ts"
export type { SvgNode } from "./svg/SvgNode.ts"
export { svgTreeToJsx, type JsxOptions } from "./svg/svgTreeToJsx.ts"
export { svgTreeToReact, type CreateElement } from "./svg/svgTreeToReact.ts"
export { escapeXml } from "./svg/writeNode.ts"
export { symbolCharacters } from "./text/symbolCharacters.ts"
