/*
 * Zod schemas for the edits of whole slides and of the deck, including the steps of its history.
 * `slideIntents` name the slides they touch by id, while `deckIntents` carry no slide id and so
 * speak of the deck as a whole. Both share one schema for backgrounds, so a kind of background
 * added there is accepted for a slide and for the deck alike.
 */
import { z } from "zod"
import { colorChoiceSchema, cropSchema, pictureSchema, textFormatPatchSchema } from "../choices.ts"
import { slideClipboardSchema } from "../clipboards.ts"

const slideId = z.string()
/**
 * An empty list fails to parse, but the same id may stand in it twice.
 */
const slideIds = z.array(slideId).min(1)
/** Counts from 1. */
const toSlideNumber = z.int().positive()

/**
 * A new picture can come without a crop, whereas "crop" alone must bring one, as it has nothing
 * else to say.
 */
const backgroundSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("color"), color: colorChoiceSchema }),
  z.object({ kind: z.literal("picture"), picture: pictureSchema, crop: cropSchema.optional() }),
  /** Of the picture that is there. */
  z.object({ kind: z.literal("crop"), crop: cropSchema }),
  /** The layout's own shows again. */
  z.object({ kind: z.literal("none") })
])

/**
 * `toSlideNumber` has no upper limit here: in a deck of 5 slides, 9 parses and 0 does not.
 */
export const slideIntents = [
  z.object({
    kind: z.literal("slide.add"),
    /** Null in a deck without slides. */
    afterSlideId: slideId.nullable(),
    placement: z.literal("insert")
  }),
  z.object({
    kind: z.literal("slide.paste"),
    afterSlideId: slideId.nullable(),
    clipboard: slideClipboardSchema
  }),
  z.object({ kind: z.literal("slide.duplicate"), slideId }),
  z.object({ kind: z.literal("slide.duplicateMany"), slideIds }),
  z.object({ kind: z.literal("slide.delete"), slideId }),
  z.object({ kind: z.literal("slide.deleteMany"), slideIds }),
  z.object({ kind: z.literal("slide.move"), slideId, toSlideNumber }),
  z.object({ kind: z.literal("slide.moveMany"), slideIds, toSlideNumber }),
  z.object({ kind: z.literal("slide.background"), slideId, background: backgroundSchema }),
  z.object({ kind: z.literal("slide.notes"), slideId, text: z.string() })
] as const

export const slideNumberPositionSchema = z.enum([
  "topLeft",
  "topCenter",
  "topRight",
  "bottomLeft",
  "bottomCenter",
  "bottomRight"
])
export type SlideNumberPosition = z.infer<typeof slideNumberPositionSchema>

/**
 * `bytes` must be a real Uint8Array, so a plain array of numbers, or what JSON makes of the bytes,
 * fails. With `exactOptional` a key may be absent, but one that is present with the value
 * undefined fails.
 */
const partSchema = z.object({
  partPath: z.string(),
  contentType: z.string(),
  bytes: z.custom<Uint8Array>((value) => value instanceof Uint8Array),
  relationships: z
    .array(
      z.object({
        id: z.string(),
        type: z.string(),
        target: z.string(),
        targetMode: z.enum(["External", "Internal"]).exactOptional()
      })
    )
    .readonly()
    .exactOptional()
})

/**
 * Each setting of `deck.slideNumbers` can be left out by itself, so a change of position needs no
 * format beside it.
 */
export const deckIntents = [
  z.object({ kind: z.literal("deck.background"), background: backgroundSchema }),
  z.object({
    kind: z.literal("deck.slideNumbers"),
    isShown: z.boolean().optional(),
    position: slideNumberPositionSchema.optional(),
    format: textFormatPatchSchema.optional()
  }),
  z.object({
    kind: z.literal("deck.textStyle"),
    role: z.enum(["title", "body"]),
    format: textFormatPatchSchema
  }),
  z.object({ kind: z.literal("history.undo") }),
  z.object({ kind: z.literal("history.redo") }),
  /** Parts of the deck's file as they were before or after a step that this history lacks. */
  z.object({
    kind: z.literal("history.restore"),
    parts: z.array(partSchema).readonly(),
    gone: z.array(z.string()).readonly()
  })
] as const
