/*
 * Draws one text box as nested layers: an outer element placed by the layout, a frame with the
 * box's turn, fill and border, and a body that lays out the text with a turn of its own. The
 * paragraphs lie in a single block inside the body, so that they are moved up, down or to the
 * middle together. The box as a whole and each run of text can carry a link, and all of them open
 * through the same callback.
 */
import type { SpreadsheetTextBox, TextBoxParagraph } from "#engines/spreadsheet/index.ts"
import { type OpenLink, WorkbookLink } from "../links/WorkbookLink.tsx"
import { getTurnedFrameStyle } from "../overlays/turnedFrameStyle.ts"
import { type DrawingLayout, useDrawingLayout } from "../overlays/useDrawingLayout.ts"
import { textBoxBodyStyle, textBoxFrameStyle, textRunStyle } from "./textBoxStyles.ts"

interface TextBoxOverlayProps {
  readonly textBox: SpreadsheetTextBox
  readonly layout: DrawingLayout
  readonly onOpenLink: OpenLink
}

/** A text box over its cells. Its text can be copied. */
export function TextBoxOverlay({ textBox, layout, onOpenLink }: TextBoxOverlayProps) {
  const { anchor, zIndex, style, paragraphs, link } = textBox
  // The body is a flex column, so centersTextBlock acts across it: the block of paragraphs shrinks
  // to its text and sits in the middle, instead of filling the full width.
  const { rotationDegrees, centersTextBlock } = style
  // The layout is told the box's turn alone. The text's own turn happens within the frame and
  // doesn't change where the box lies.
  const elementRef = useDrawingLayout(anchor, layout, rotationDegrees)
  return (
    <div
      ref={elementRef}
      // In the dark, the grid turns the colours of cells around, too.
      className="@container-size pointer-events-auto absolute origin-top-left select-text dark:hue-rotate-180 dark:invert"
      style={{ zIndex, display: "none" }}
    >
      <div
        className="@container-size"
        style={{
          ...getTurnedFrameStyle(`rotate(${rotationDegrees}deg)`, rotationDegrees),
          ...textBoxFrameStyle(style)
        }}
      >
        <WorkbookLink address={link} onOpen={onOpenLink}>
          <div style={textBoxBodyStyle(style)}>
            <div style={{ alignSelf: centersTextBlock ? "center" : "stretch" }}>
              {paragraphs.map((paragraph, index) => (
                // oxlint-disable-next-line react/no-array-index-key -- the file is read once
                <Paragraph key={index} paragraph={paragraph} onOpenLink={onOpenLink} />
              ))}
            </div>
          </div>
        </WorkbookLink>
      </div>
    </div>
  )
}

interface ParagraphProps {
  readonly paragraph: TextBoxParagraph
  readonly onOpenLink: OpenLink
}

/**
 * Lays out one paragraph. A hanging indent has a negative first line: with -18 the bullet gets a
 * minimum width of 18 pixels, which brings the text after it back to the paragraph's margin. A
 * first line of 0 or more gives the bullet no minimum. A paragraph without runs gets a line break,
 * so that it still takes up a line.
 */
function Paragraph({
  paragraph: { alignment, direction, indent, bullet, runs },
  onOpenLink
}: ParagraphProps) {
  return (
    <p
      dir={direction}
      style={{
        margin: 0,
        minHeight: "1em",
        paddingInlineStart: indent.marginPixels,
        textAlign: alignment,
        textIndent: indent.firstLinePixels
      }}
    >
      {bullet !== undefined && (
        <span
          aria-hidden
          className="inline-block whitespace-pre"
          // What follows it begins where the other lines do.
          style={{ textIndent: 0, minWidth: Math.max(0, -indent.firstLinePixels) }}
        >
          {`${bullet} `}
        </span>
      )}
      {runs.length === 0 && <br />}
      {runs.map(({ text, style, link }, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- the file is read once
        <WorkbookLink key={index} address={link} onOpen={onOpenLink}>
          <span style={textRunStyle(style)}>{text}</span>
        </WorkbookLink>
      ))}
    </p>
  )
}
