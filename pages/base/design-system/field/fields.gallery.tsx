/*
 * Shows fields in the gallery: one example sets labelled fields with each kind of message side by
 * side, the other has a control that is marked as wrong and has no texts around it.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoInput } from "../input/SivoInput.tsx"
import { SivoTextarea } from "../input/SivoTextarea.tsx"
import { SivoGrid } from "../layout/SivoGrid.tsx"
import { SivoTypographySpan } from "../text/SivoTypography.tsx"
import { SivoControlField } from "./SivoControlField.tsx"
import { SivoField } from "./SivoField.tsx"

/**
 * The last field has no message, but its label makes it keep the line for one free.
 */
function Messages() {
  return (
    <SivoGrid columns={2} gapX={5} gapY={3}>
      <SivoField label="Name">
        <SivoInput placeholder="What should we call it?" />
      </SivoField>
      <SivoField label="Folder" success="There is room for 12 more wheels.">
        <SivoInput defaultValue="Storage" />
      </SivoField>
      <SivoField label="Alarm limit" error="Too warm for cheese. Choose 2 to 12 °C.">
        <SivoInput defaultValue="80 °C" />
      </SivoField>
      <SivoField label="Model" helper="Slower, and better at long tasks.">
        <SivoInput defaultValue="Oska Large" />
      </SivoField>
      <SivoField
        label="Instructions"
        labelEndContent={
          <SivoTypographySpan size="xs" variant="subtle">
            81 of 200
          </SivoTypographySpan>
        }
        className="col-span-2"
      >
        <SivoTextarea
          rows={2}
          defaultValue="Answer in short sentences. Give temperatures in °C and times in hours and minutes."
        />
      </SivoField>
    </SivoGrid>
  )
}

/**
 * isInvalid sets the error to true, which gives no message. With no label either, the field takes
 * the class "contents" and leaves no box, yet still tells the controls inside that the value is
 * wrong.
 */
function Alone() {
  return (
    <SivoControlField isInvalid>
      <SivoInput aria-label="Alarm limit" defaultValue="80 °C" className="w-45" />
    </SivoControlField>
  )
}

export default { title: "Fields", examples: { Messages, Alone } } satisfies GallerySection
