/*
 * Shows the files of all volumes as one tree, with a note below it when any volume's listing was
 * cut short.
 */
import { useMemo } from "react"
import { SivoFileTree, SivoTypographyP } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  flattenSessionSnapshot,
  toFileTreeEntries,
  type SessionVolume
} from "./sessionFileSystem.ts"

/** The files on the machine that an agent works on in the cloud. */
export function SessionFiles({ volumes }: { readonly volumes: readonly SessionVolume[] }) {
  const t = useTranslations("SessionFiles")
  const { entries, truncated } = useMemo(() => {
    // A mountpoint "/work/" and a path "/a.txt" become "/work/a.txt" here, and then the tree entry
    // "work/a.txt".
    const all = flattenSessionSnapshot(volumes)
    return { entries: toFileTreeEntries(all), truncated: all.truncated }
  }, [volumes])
  return (
    <>
      <div className="h-64 rounded-card-md ring-1 ring-default">
        <SivoFileTree label={t("label")} entries={entries} />
      </div>
      {truncated && (
        <SivoTypographyP size="sm" variant="muted">
          {t("left_out")}
        </SivoTypographyP>
      )}
    </>
  )
}
