export {
  type ArchiveLimits,
  type XlsxArchive,
  type XlsxArchiveEntry,
  XlsxArchiveLimitError
} from "./archive/XlsxArchive.ts"
export { XlsxRefusalError, isXlsxRefusal } from "./archive/XlsxRefusalError.ts"
export { inspectXlsxArchive } from "./archive/inspectXlsxArchive.ts"
export { openXlsxEntryStream } from "./archive/openXlsxEntryStream.ts"
export { columnName } from "./base/columnName.ts"
export { createChainMemo } from "./base/createChainMemo.ts"
export { createFinder } from "./base/createFinder.ts"
export { toPartPath } from "./base/toPartPath.ts"
export {
  type Emu,
  type OoxmlAngle,
  type OoxmlPercent,
  asEmu,
  asOoxmlAngle,
  asOoxmlPercent
} from "./base/units.ts"
export { type MaybeUndefined, type Mutable, withoutUndefined } from "./base/withoutUndefined.ts"
export { type ColorScheme, parseColorScheme } from "./colours/ColorScheme.ts"
export type { ColorContext, ResolvedColor } from "./colours/ResolvedColor.ts"
export type { ColorMap, ColorTransform, SourceColor } from "./colours/SourceColor.ts"
export { type Rgb, hexToHsl, hexToRgb, hslToHex, rgbToHex } from "./colours/hsl.ts"
export { collectColorChildren, parseColorElement } from "./colours/parseColor.ts"
export { presetColorHex } from "./colours/presetColorHex.ts"
export { resolveColor } from "./colours/resolveColor.ts"
export {
  buildXmlPreservingChildOrder,
  editPart,
  parseXmlForEditing
} from "./editing/EditableDocument.ts"
export { EditableElement } from "./editing/EditableElement.ts"
export { changePartBytes, changePartXml, readPartXml } from "./editing/changePartXml.ts"
export { escapeAttribute, escapeText, withoutImpossible } from "./editing/escapeXml.ts"
export { spliceArchive } from "./editing/spliceArchive.ts"
export {
  type ChildOrder,
  drawingName,
  ensureChildInOrder,
  insertChildByOrder,
  replaceChild,
  setChildText,
  siblingName
} from "./editing/changeChildren.ts"
export { writePackage } from "./editing/writePackage.ts"
export {
  addPackagePart,
  addPartRelationship,
  isStrictPackage,
  type NewPart,
  nextNumberedName,
  nextNumberedPartPath,
  nextRelationshipId,
  relativeTarget,
  removePackageParts,
  removePartRelationship
} from "./package/changePackage.ts"
export { changedParts } from "./package/changedParts.ts"
export { withoutLostParts } from "./package/withoutLostParts.ts"
export { EntryMap } from "./package/EntryMap.ts"
export { PackageError } from "./package/PackageError.ts"
export type {
  BinaryPart,
  ContentTypeOverride,
  ContentTypes,
  MediaPart,
  PackageGraph,
  PackedArchive,
  PackagePart,
  PartPath,
  RawPart,
  Relationship,
  RelationshipGroup
} from "./package/PackageGraph.ts"
export { CONTENT_TYPES_PART, readContentTypes, resolveContentType } from "./package/contentTypes.ts"
export { mediaPartAt, partBytesAt } from "./package/findPart.ts"
export { readArchive } from "./package/readArchive.ts"
export { isReadablePackage } from "./package/readingLimits.ts"
export {
  RELATIONSHIP_TYPES,
  isRelationshipOfType,
  readRelationships,
  relationshipPartOf,
  relationshipsOf,
  resolveAllRels,
  resolveInternalRelationshipTarget,
  resolveSingleRel,
  sourceOfRelationshipPart,
  strictRelationshipType
} from "./package/relationships.ts"
export { type RawXmlNode, rawNodeOf, xmlNodeOf } from "./xml/RawXmlNode.ts"
export type { OrderedXml, XmlAttributes, XmlElement, XmlNode } from "./xml/XmlElement.ts"
export { decodeKnownReferences } from "./xml/decodeKnownReferences.ts"
export { decodeReferences } from "./xml/decodeReferences.ts"
export { decodeXml } from "./xml/decodeXml.ts"
export { XmlError, XmlSizeError, type XmlTrees, parseXml, parseXmlTrees } from "./xml/parseXml.ts"
export {
  applyXmlReplacements,
  escapeXmlAttributeValue,
  findXmlTagEnd,
  parseXmlClosingTag,
  setXmlTagAttributes,
  type XmlAttributeEdits,
  type XmlReplacement
} from "./xml/patchXmlText.ts"
export { type ScannedAttribute, readAttribute } from "./xml/readAttribute.ts"
export {
  type ChildInOrder,
  childrenInOrder,
  navigateOrdered,
  orderedChildChildren,
  orderedChildChildrenList
} from "./xml/readOrderedXml.ts"
export {
  childKeys,
  childrenNamed,
  elementKeys,
  emuAttr,
  findInChildren,
  forEachChild,
  getAttr,
  getChild,
  getChildArray,
  getChildText,
  getNamespacedAttr,
  hasChild,
  hasChildren,
  hasOtherChild,
  isElement,
  isTrue,
  localName,
  numericAttr,
  qualifiedChildKey,
  textOf
} from "./xml/readXml.ts"
export { type KnownNamespaces, requiresOnly } from "./xml/requiresOnly.ts"
export { type ScannedElement, findStartTagEnd, scanElements } from "./xml/scanElements.ts"
export { scanXml } from "./xml/scanXml.ts"
