import type { Frame, NavigationRequest } from "#desktop-shell"

/** Whether a navigation has to do with a frame that keeps its content, given by `frameId`. */
export function isPinnedFrameNavigation(
  { url, frame, initiator }: Pick<NavigationRequest, "url" | "frame" | "initiator">,
  pinnedFrames: ReadonlySet<string>
): boolean {
  // The content itself, which the page has written into the frame.
  if (url === "about:srcdoc" && frame && pinnedFrames.has(frame.frameId)) return false
  return [frame, initiator].some((place) => liesInFrame(place, pinnedFrames))
}

function liesInFrame(frame: Frame | null, pinnedFrames: ReadonlySet<string>): boolean {
  return (
    frame !== null && (pinnedFrames.has(frame.frameId) || liesInFrame(frame.parent, pinnedFrames))
  )
}
