/*
 * Turns a skill's form values into one blob and passes it to downloadBlobFile, under a name made
 * from the skill's name and the format. The ZIP and the Markdown are built synchronously, while
 * print is awaited, so a failure there rejects before a download begins.
 */
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"
import { stringifySkillFromValues } from "../files/skillFileContent.ts"
import type { SkillFormValues } from "../files/SkillFormValues.ts"
import { getSkillExportFileName, type SkillExportFormat } from "./exportNames.ts"
import { createSkillZipBlob } from "./skillZip.ts"

const SKILL_MD_MIME_TYPE = "text/markdown;charset=utf-8"

/** Saves a skill as a file: all of it, its SKILL.md, or its instructions for print. */
export async function downloadSkillExport(
  values: SkillFormValues,
  skillName: string,
  format: SkillExportFormat
): Promise<void> {
  const filename = getSkillExportFileName(skillName, format)
  if (format === "zip") {
    downloadBlobFile({ blob: createSkillZipBlob(values, skillName), filename })
  } else if (format === "md") {
    const blob = new Blob([stringifySkillFromValues(values)], { type: SKILL_MD_MIME_TYPE })
    downloadBlobFile({ blob, filename })
  } else {
    // Paper gets neither the assets nor the other front matter fields.
    const { title, description, body } = values
    downloadBlobFile({ blob: await printText({ title, description, body }), filename })
  }
}
