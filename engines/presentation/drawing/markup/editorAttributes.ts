// By these an editor finds its way in a drawn slide.

/** On an element's outermost node: the id of the shape in its part. */
export const PRESENTATION_ELEMENT_ATTRIBUTE = "data-element"
/** On the node that has the fill of a shape, or the stroke of a connector. */
export const PRESENTATION_GEOMETRY_ATTRIBUTE = "data-geometry"
/** On an outline that is drawn apart from its geometry. */
export const PRESENTATION_OUTLINE_ATTRIBUTE = "data-outline"
/** On the slide's background. */
export const PRESENTATION_BACKGROUND_ATTRIBUTE = "data-background"
/** On the lines of a paragraph: its place in its text. */
export const PRESENTATION_PARAGRAPH_ATTRIBUTE = "data-paragraph"
/** On a text that is drawn in one go: its line in its paragraph. */
export const PRESENTATION_LINE_ATTRIBUTE = "data-line"
/** On a piece of it: its run among those of the paragraph that can be edited … */
export const PRESENTATION_RUN_ATTRIBUTE = "data-run"
/** … and where it begins in the run's text. */
export const PRESENTATION_RUN_OFFSET_ATTRIBUTE = "data-run-offset"
/** On a blank that stands in an empty line, for a caret. */
export const PRESENTATION_FILLER_ATTRIBUTE = "data-filler"
/** On the text of a table's cell: its row and column in the file. */
export const PRESENTATION_CELL_ATTRIBUTE = "data-cell"
