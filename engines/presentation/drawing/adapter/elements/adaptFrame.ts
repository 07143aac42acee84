/*
 * Works out where an element sits and what it is known by, for the adapters of all kinds of
 * element. A computed transform is turned into the renderer's fields and units, and a missing one
 * is replaced by a fallback with a warning, so callers always get a transform. Groups need a
 * second one for the space of their children, whose fallback depends on the first.
 */
import { type PartPath, withoutUndefined } from "../../../../office-files/index.ts"
import type {
  ComputedElement,
  ComputedGroup,
  ComputedSlide
} from "../../../reading/computed/ComputedView.ts"
import type { SourceTransform } from "../../../reading/paint/SourceTransform.ts"
import type {
  RendererElement,
  RendererGroup,
  RendererTransform
} from "../../model/RendererSlide.ts"
import { FALLBACK_WARNINGS, pushAdapterWarning } from "../adapterWarnings.ts"
import type { RendererAdapterDiagnostic } from "../RendererAdapterDiagnostic.ts"

/**
 * The fallback itself is handed out, not a copy, so several elements may share this object and
 * nobody may change it.
 */
export const ZERO_TRANSFORM: RendererTransform = {
  offsetX: 0,
  offsetY: 0,
  extentWidth: 0,
  extentHeight: 0,
  rotation: 0,
  flipH: false,
  flipV: false
}

export function adaptTransform(
  transform: SourceTransform | undefined,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[],
  partPath: PartPath
): RendererTransform {
  if (!transform) {
    const message = "PptxSourceModel element has no computed transform; using a zero-size fallback."
    pushAdapterWarning(diagnostics, FALLBACK_WARNINGS.missingTransform, message, slide, partPath)
    return ZERO_TRANSFORM
  }
  // Rotation is stored in 60000ths of a degree and comes out in degrees: 5400000 becomes 90. A
  // missing rotation counts as 0 and a missing flip as false.
  return {
    offsetX: transform.offsetX,
    offsetY: transform.offsetY,
    extentWidth: transform.width,
    extentHeight: transform.height,
    rotation: (transform.rotation ?? 0) / 60000,
    flipH: transform.flipHorizontal ?? false,
    flipV: transform.flipVertical ?? false
  }
}

export function adaptGroupFrame(
  group: ComputedGroup,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[]
): Pick<RendererGroup, "transform" | "childTransform"> {
  // The group's own transform has to come first, since its extent serves as the child extent if
  // the group has none.
  const transform = adaptTransform(group.transform, slide, diagnostics, group.sourcePartPath)
  return {
    transform,
    childTransform: adaptGroupChildTransform(group, transform, slide, diagnostics)
  }
}

export function adaptGroupChildTransform(
  { childTransform, sourcePartPath }: ComputedGroup,
  { extentWidth, extentHeight }: RendererTransform,
  slide: ComputedSlide,
  diagnostics: RendererAdapterDiagnostic[]
): RendererTransform {
  const warn = (code: string, message: string) =>
    pushAdapterWarning(diagnostics, code, message, slide, sourcePartPath)
  // With the group's own extent the scale is 1: a group of 400 by 200 gets a child space of 400 by
  // 200 that starts at (0,0). If the group has no transform either, both extents are 0 and there
  // are two warnings.
  if (!childTransform) {
    warn(
      FALLBACK_WARNINGS.missingGroupChildTransform,
      "Group chOff/chExt is incomplete; rendering uses chOff=(0,0) and chExt=group ext."
    )
    return { ...ZERO_TRANSFORM, extentWidth, extentHeight }
  }
  // This only warns. The zero is passed on as it is, so whoever divides by the child extent has to
  // handle it.
  if (childTransform.width === 0 || childTransform.height === 0)
    warn(
      FALLBACK_WARNINGS.zeroGroupChildExtent,
      "Group chExt contains a zero axis; rendering uses identity scale for that axis."
    )
  return adaptTransform(childTransform, slide, diagnostics, sourcePartPath)
}

/** What every element says about where it comes from. */
export function adaptIdentity(
  { sourceNode, sourcePartPath }: Pick<ComputedElement, "sourceNode" | "sourcePartPath">,
  slide: ComputedSlide
): Pick<RendererElement, "altText" | "sourceNodeId" | "elementId"> {
  const { name, nodeId } = sourceNode
  // An element that comes from another part than the slide's own keeps its sourceNodeId but gets
  // no elementId, so a node id from elsewhere can't be taken for one on this slide.
  return withoutUndefined({
    altText: name,
    sourceNodeId: nodeId,
    elementId: sourcePartPath === slide.partPath ? nodeId : undefined
  })
}
