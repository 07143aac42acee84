/*
 * Turns frames of sound into transcription messages by loudness alone, with prepared sentences as
 * the words. Listener keeps one Voice for each channel and tells it whether a frame was loud and
 * when it began. Voice counts loud frames to deal out single words, and quiet ones to notice the
 * end of a sentence, which it then repeats as a correction under the same utterance id.
 */
import { randomUUID } from "node:crypto"
import {
  FRAME_DURATION_MS,
  FRAME_SAMPLES,
  type DesktopAudioChannel
} from "#shared/records/meetings/audioChannels.ts"
import type { TranscriptionDelta } from "#shared/service/liveTranscription.ts"

export const FRAME_BYTES = 2 * FRAME_SAMPLES

/** What each side says, one after the other. Nobody here understands speech. */
export type Sentences = Readonly<Record<DesktopAudioChannel, readonly string[]>>

const saidInMeetings: Sentences = {
  audio_in: [
    "Good morning, can you hear me?",
    "I would like to begin with the spring catalogue.",
    "The washed-rind cheeses need new pictures before Friday.",
    "Who takes care of the harbour market?",
    "Thank you all, and goodbye."
  ],
  audio_out: [
    "Yes, loud and clear.",
    "The printer wants the texts by Wednesday.",
    "I can take the pictures tomorrow, when the cold room is quiet.",
    "Let me ask the council about the stall.",
    "See you next week."
  ]
}

/**
 * A share of full scale: 0.02 * 32767 is 655.34, so a sample of 656 is loud and one of 655 is not.
 */
const LOUD = 0.02
const FRAMES_PER_WORD = 3
/** After so many quiet ones, the sentence is over. */
const FRAMES_OF_A_PAUSE = 6

type Words = Omit<TranscriptionDelta, "type">

/** Gives a word for each moment in which somebody speaks, and the whole sentence once they pause. */
export class Listener {
  readonly #say: (words: Words) => void
  readonly #sentences: Sentences
  readonly #voices = new Map<DesktopAudioChannel, Voice>()

  constructor(say: (words: Words) => void, sentences = saidInMeetings) {
    this.#say = say
    this.#sentences = sentences
  }

  hear(channel: DesktopAudioChannel, sound: Buffer, sequenceNumber: number): void {
    const voice =
      this.#voices.get(channel) ?? new Voice(channel, this.#sentences[channel], this.#say)
    this.#voices.set(channel, voice)
    // The time comes from the frame's number and not from its arrival, so late frames keep their
    // place.
    voice.hear(isLoud(sound), (sequenceNumber * FRAME_DURATION_MS) / 1000)
  }

  finish(): void {
    for (const voice of this.#voices.values()) voice.endSentence()
  }
}

class Voice {
  readonly #channel: DesktopAudioChannel
  readonly #sentences: readonly string[]
  readonly #say: (words: Words) => void
  #count = 0
  #sentence: { readonly id: string; readonly startSeconds: number; endSeconds: number } | null =
    null
  #loudFrames = 0
  #quietFrames = 0

  constructor(
    channel: DesktopAudioChannel,
    sentences: readonly string[],
    say: (words: Words) => void
  ) {
    this.#channel = channel
    this.#sentences = sentences
    this.#say = say
  }

  hear(isSpeaking: boolean, atSeconds: number): void {
    if (!isSpeaking) {
      this.#quietFrames += 1
      // Equality makes this happen once in a long silence. Five quiet frames and then a loud one
      // continue the same sentence, as loud frames set the count back to zero.
      if (this.#quietFrames === FRAMES_OF_A_PAUSE) this.endSentence()
      return
    }
    this.#quietFrames = 0
    this.#sentence ??= { id: randomUUID(), startSeconds: atSeconds, endSeconds: atSeconds }
    this.#sentence.endSeconds = atSeconds + FRAME_DURATION_MS / 1000
    // Loud frames 0, 3 and 6 bring words 0, 1 and 2. This has to be read before the count goes up.
    // Past the last word nothing is told, but the sentence stays open and its end moves on.
    const word = this.#loudFrames % FRAMES_PER_WORD === 0 && this.#words[this.#wordCount]
    this.#loudFrames += 1
    if (word) this.#tell(word, false)
  }

  /** What was understood at first is put right once all of it is known. */
  endSentence(): void {
    if (!this.#sentence) return
    // Holds only the words told so far: four loud frames give two of them. The counters may change
    // only afterwards, since the words are found through them.
    this.#tell(this.#words.slice(0, this.#wordCount).join(" "), true)
    this.#sentence = null
    this.#loudFrames = 0
    this.#count += 1
  }

  get #wordCount(): number {
    return Math.ceil(this.#loudFrames / FRAMES_PER_WORD)
  }

  get #words(): readonly string[] {
    // Starts over after the last sentence, so the list must not be empty.
    return this.#sentences[this.#count % this.#sentences.length]!.split(" ")
  }

  #tell(text: string, isCorrection: boolean): void {
    const { id: utteranceId, startSeconds, endSeconds } = this.#sentence!
    this.#say({
      channel: this.#channel,
      text: isCorrection ? text : text.toLowerCase(),
      utteranceId,
      startSeconds,
      endSeconds,
      speakerId: this.#channel === "audio_out" ? 0 : null,
      isCorrection
    })
  }
}

function isLoud(sound: Buffer): boolean {
  // Sixteen bytes are eight samples, so one in eight is looked at. An empty buffer counts as
  // quiet.
  for (let at = 0; at + 1 < sound.length; at += 16) {
    if (Math.abs(sound.readInt16LE(at)) > LOUD * 0x7fff) return true
  }
  return false
}
