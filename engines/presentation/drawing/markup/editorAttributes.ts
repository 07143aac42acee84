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
