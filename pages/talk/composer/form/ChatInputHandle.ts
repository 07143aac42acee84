import type { DraftContent } from "../drafts/DraftContent.ts"
import type { ChatInputFile } from "../input-data/ChatInputFile.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"
import type { ChatInputSuggestionsHandle } from "../suggestions/ChatInputSuggestions.tsx"

/** What the page around a composer may ask of it. */
export interface ChatInputHandle {
  /** Everything that stands in the composer now, to the last key. */
  getValues(): ChatInputRecord
  /** What is left out stays as it is. */
  setValues(values: Partial<ChatInputRecord>): void
  /** Brings something back that belongs here. What was written since stays behind it. */
  putBefore(content: Partial<ChatInputRecord>): void
  setFiles(update: (files: readonly ChatInputFile[]) => readonly ChatInputFile[]): void
  setReviewComments(update: (comments: readonly ReviewComment[]) => readonly ReviewComment[]): void
  /** Model, libraries and the other controls go back to what the composer began with. */
  handleReset(): void
  /** A prompt that was written before signing in. */
  restore(text: string, isPasted: boolean): void
  /** Whether the message could be sent with these values in place of its own. */
  validateWithOverride(
    overrides: Partial<ChatInputRecord>
  ): Promise<{ readonly status: "valid" | "invalid" }>
  /** Sends with these values in place of its own. Tells whether it was sent. */
  submitWithOverride(overrides: Partial<ChatInputRecord>, onStart?: () => void): Promise<boolean>
  focus(place?: "start" | "end"): void
  /** Whether the user could write in it right now. */
  hasFocus(): boolean
  /** Whether the text alone is worth sending, right after each key. `subscribe` tells when that changes. */
  hasMessage(this: void): boolean
  subscribe(this: void, listener: () => void): () => void
  /** Tells of each change of what a draft keeps, a moment later. */
  onContentChange(listener: (content: DraftContent) => void): () => void
  /** Answers that stand beside the composer: up and down lead out of an empty field to them. */
  setSuggestions(suggestions: ChatInputSuggestionsHandle | null): void
}
