/** What somebody in a room has published, or is still going to. */
export interface TrackReference {
  readonly publication?:
    | {
        readonly track?:
          | { readonly kind: string; readonly mediaStreamTrack: MediaStreamTrack }
          | undefined
      }
    | undefined
}

/** The sound of a track that is still to be heard. */
export function trackReferenceToMediaStream(
  trackRef: TrackReference | null | undefined
): MediaStream | null {
  const track = trackRef?.publication?.track
  if (track?.kind !== "audio" || track.mediaStreamTrack.readyState === "ended") return null
  return new MediaStream([track.mediaStreamTrack])
}
