import { createContext } from "react"
import type { ReviewComment } from "../input-data/ReviewComment.ts"

/** Gives what opens the place that a comment is about. Nothing where that is open, or gone. */
export type FindCommentPlace = (comment: ReviewComment) => (() => void) | undefined

/** Set around a composer by whoever can open such places. */
export const CommentPlaceContext = createContext<FindCommentPlace>(() => undefined)
