/*
 * Turns one computed element of a slide into what the renderer draws, choosing the adapter by the
 * element's kind. The result is an array, so that an element that is left out is simply empty and
 * callers can use flatMap. Groups and diagrams call back into adaptElement for their children, so
 * nesting of any depth goes through the same tests. The slide, the diagnostics and the optional
 * imageHref are handed down unchanged, and warnings from all levels collect in the one diagnostics
 * array.
 */
import { withoutUndefined } from "../../../../office-files/index.ts"
import type {
  ComputedConnector,
  ComputedElement,
  ComputedGroup,
  ComputedImage,
  ComputedShape,
  ComputedSlide
} from "../../../reading/computed/ComputedView.ts"
import type {
  RendererConnector,
  RendererElement,
  RendererGroup,
  RendererImage,
  RendererShape
} from "../../model/RendererSlide.ts"
import { pushAdapterWarning, SKIPPED_WARNINGS, UNRESOLVED_WARNINGS } from "../adapterWarnings.ts"
import { adaptChartElement } from "../charts/adaptChartElement.ts"
import { adaptBlipEffects } from "../paint/adaptBlipEffects.ts"
import { adaptEffects } from "../paint/adaptEffects.ts"
import { adaptFill } from "../paint/adaptFill.ts"
import { adaptOutline } from "../paint/adaptOutline.ts"
import {
  adaptCrop,
  adaptPicture,
  adaptTileImageSize,
  type ImageHref
} from "../paint/adaptPicture.ts"
import { adaptTile } from "../paint/adaptTile.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"
import { adaptTextBody } from "../text/adaptTextBody.ts"
import { warnOfUndrawnText } from "../text/warnOfUndrawnText.ts"
import { adaptGroupFrame, adaptIdentity, adaptTransform } from "./adaptFrame.ts"
import { adaptGeometry } from "./adaptGeometry.ts"
import { adaptSmartArt } from "./adaptSmartArt.ts"
import { adaptTable } from "./adaptTable.ts"
import { withWholeFormula } from "./withWholeFormula.ts"

/** Nothing for an element that can't be drawn; a warning then says which. */
export function adaptElement(
  element: ComputedElement,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref?: ImageHref
): RendererElement[] {
  const { sourceNode, sourcePartPath } = element
  // This comes before the choice by kind, so a hidden group or diagram takes its children with it:
  // they are not visited, and there is one warning for the whole, not one for each child.
  if (sourceNode.isHidden) {
    const message = `The element '${sourceNode.name ?? ""}' is hidden.`
    pushAdapterWarning(diagnostics, SKIPPED_WARNINGS.hidden, message, slide, sourcePartPath)
    return []
  }
  switch (element.kind) {
    case "shape":
      return [adaptShape(element, slide, diagnostics, imageHref)]
    case "connector":
      return [adaptConnector(element, slide, diagnostics)]
    case "group":
      return [adaptGroup(element, slide, diagnostics, imageHref)]
    case "image":
      return adaptImage(element, slide, diagnostics, imageHref)
    case "table":
      return [adaptTable(element, slide, diagnostics, imageHref)]
    case "chart":
      return adaptChartElement(element, slide, diagnostics, imageHref)
    case "smartArt":
      return adaptSmartArt(element, slide, diagnostics, imageHref)
    // This case leaves the switch without returning and goes on to the warning below. By then the
    // other kinds have returned, which is why the compiler lets the code read sourceNode.raw
    // there.
    case "raw":
  }
  const message = `Element '${element.sourceNode.raw.node.name}' is not drawn.`
  pushAdapterWarning(diagnostics, SKIPPED_WARNINGS.rawElement, message, slide, sourcePartPath)
  return []
}

function adaptShape(
  computed: ComputedShape,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref: ImageHref | undefined
): RendererShape {
  // From here on the transform and the fill have to come from this shape, not from `computed`: for
  // a formula's picture the box grows and the fill loses its stretch together, and mixing the two
  // would misplace the picture.
  const shape = withWholeFormula(computed)
  const { sourcePartPath: partPath, textBody, sourceNode } = shape
  // The warnings look at the text as it stands in the source node, while the text that is drawn is
  // the computed textBody.
  warnOfUndrawnText(sourceNode.textBody, slide, diagnostics, partPath)
  return withoutUndefined({
    type: "shape" as const,
    transform: adaptTransform(shape.transform, slide, diagnostics, partPath),
    geometry: adaptGeometry(shape.geometry),
    fill: adaptFill(shape.fill, slide, diagnostics, partPath, imageHref),
    outline: adaptOutline(shape.outline, slide, diagnostics, partPath),
    effects: adaptEffects(shape.effects, slide, diagnostics, partPath),
    textBody:
      textBody &&
      adaptTextBody(textBody, (effects) => adaptEffects(effects, slide, diagnostics, partPath)),
    ...adaptIdentity(shape, slide)
  })
}

export function adaptConnector(
  connector: ComputedConnector,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[]
): RendererConnector {
  const { sourcePartPath: partPath } = connector
  // Neither a fill nor a text is adapted for a connector, so no imageHref is needed.
  return {
    type: "connector",
    transform: adaptTransform(connector.transform, slide, diagnostics, partPath),
    geometry: adaptGeometry(connector.geometry),
    outline: adaptOutline(connector.outline, slide, diagnostics, partPath),
    effects: adaptEffects(connector.effects, slide, diagnostics, partPath),
    ...adaptIdentity(connector, slide)
  }
}

/**
 * Children keep the coordinates they have inside the group; the renderer gets transform and
 * childTransform to map one onto the other. Children that can't be drawn drop out and the rest
 * keep their order. The group's own isHidden is tested in adaptElement, so a direct call doesn't
 * look at it.
 */
export function adaptGroup(
  group: ComputedGroup,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref?: ImageHref
): RendererGroup {
  return {
    type: "group",
    ...adaptGroupFrame(group, slide, diagnostics),
    children: group.children.flatMap((child) => adaptElement(child, slide, diagnostics, imageHref)),
    effects: adaptEffects(group.effects, slide, diagnostics, group.sourcePartPath),
    ...adaptIdentity(group, slide)
  }
}

function adaptImage(
  image: ComputedImage,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  imageHref: ImageHref | undefined
): RendererImage[] {
  const { sourcePartPath: partPath, relationship, geometry, fill, blipEffects, tile } = image
  const media = relationship?.media
  // Both a missing relationship and one without media end here, before anything else of the
  // picture is adapted, so it gets this one warning and none about its outline or effects.
  if (!media) {
    const message = `The picture '${image.sourceNode.name ?? ""}' is not in the file.`
    pushAdapterWarning(diagnostics, UNRESOLVED_WARNINGS.image, message, slide, partPath)
    return []
  }
  // Where adaptOutline gives null, it is turned into undefined here, so the picture has no outline
  // key, whereas shapes and connectors pass the null on. A tile brings the size of its image
  // along, taken from the same media; without a tile neither is set.
  return [
    withoutUndefined({
      type: "image" as const,
      transform: adaptTransform(image.transform, slide, diagnostics, partPath),
      ...adaptPicture(media, slide, diagnostics, partPath, imageHref),
      geometry: geometry && adaptGeometry(geometry),
      fill: fill && adaptFill(fill, slide, diagnostics, partPath, imageHref),
      outline: adaptOutline(image.outline, slide, diagnostics, partPath) ?? undefined,
      effects: adaptEffects(image.effects, slide, diagnostics, partPath),
      blipEffects: blipEffects && adaptBlipEffects(blipEffects),
      crop: adaptCrop(image.crop),
      stretch: image.stretch,
      ...(tile && {
        tile: adaptTile(tile, slide, diagnostics, partPath),
        ...adaptTileImageSize(media)
      }),
      ...adaptIdentity(image, slide)
    })
  ]
}
