/** A wish to change a passage of an answer or a document. */
export interface ReviewComment {
  readonly id: string
  readonly type: string
  readonly instruction: string
  readonly source: ReviewCommentSource
  readonly anchor: ReviewCommentAnchor
}

export type ReviewCommentSource =
  | { readonly type: "url"; readonly url: string }
  | {
      readonly type: "canvas"
      readonly canvaId: string
      readonly canvaType: string
      readonly canvaVersion: number
    }
  | {
      readonly type: "assistant_message"
      readonly chatId: string
      readonly messageId: string
      readonly messageVersion: number
    }

export type ReviewCommentAnchor =
  | ({ readonly type: "text" } & TextPassage)
  | {
      readonly type: "spreadsheet"
      readonly label: string
      readonly sheetName?: string
      readonly ranges: unknown
      readonly selection?: unknown
    }
  | {
      readonly type: "presentation"
      readonly selectedElements: readonly { readonly text: string }[]
      readonly builderSlideId: string
      readonly pptxSlideId?: number | string
      readonly slideNumber: number
      readonly region: unknown
    }

/** A selected text, with a few words around it by which it is found again. */
export interface TextPassage {
  readonly selectedText: string
  readonly textBefore: string
  readonly textAfter: string
}
