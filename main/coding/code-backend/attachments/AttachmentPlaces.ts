import type { AttachmentTarget } from "./uploadPaths.ts"

/** Where attachments lie. A copy of a session has the same ones in a place of its own. */
export class AttachmentPlaces {
  /** By attachment, and then by session. */
  readonly #places = new Map<string, Map<string, AttachmentTarget>>()

  add(place: AttachmentTarget): void {
    const places = this.#places.get(place.attachmentId) ?? new Map<string, AttachmentTarget>()
    this.#places.set(place.attachmentId, places.set(place.sessionId, place))
  }

  /** In any session that has it, unless one is named. */
  find(attachmentId: string, sessionId?: string): AttachmentTarget | undefined {
    const places = this.#places.get(attachmentId)
    return sessionId === undefined ? places?.values().next().value : places?.get(sessionId)
  }

  ofSession(sessionId: string): readonly AttachmentTarget[] {
    return [...this.#places.values()].flatMap((places) => places.get(sessionId) ?? [])
  }

  forgetSession(sessionId: string): void {
    for (const [attachmentId, places] of this.#places) {
      places.delete(sessionId)
      if (places.size === 0) this.#places.delete(attachmentId)
    }
  }
}
