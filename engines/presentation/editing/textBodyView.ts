/*
 * Cuts a text of the reading model down to what an editor works with. Text, paragraphs and runs
 * are rebuilt field by field, so whatever else the model holds stays out until it is named both in
 * the types and in the mapping.
 */
import { withoutUndefined } from "../../office-files/index.ts"
import type { TextBody, TextParagraph, TextRun } from "../reading/text/TextBody.ts"

export interface TextBodyView extends Pick<TextBody, "handle" | "properties"> {
  readonly paragraphs: readonly ParagraphView[]
}

interface ParagraphView extends Pick<TextParagraph, "handle" | "properties"> {
  readonly runs: readonly Pick<TextRun, "text" | "handle" | "properties">[]
}

/** What an editor shows of a text. */
export function textBodyView({ handle, properties, paragraphs }: TextBody): TextBodyView {
  return withoutUndefined({
    handle,
    properties,
    paragraphs: paragraphs.map(({ handle, properties, runs }) =>
      withoutUndefined({
        handle,
        properties,
        runs: runs.map(({ text, handle, properties }) =>
          withoutUndefined({ text, handle, properties })
        )
      })
    )
  })
}
