/*
 * Draws the skills list as empty sections of skeleton rows; a single row can also be used alone.
 */
import { SivoListGroup, SivoListHeading } from "../../base/design-system/index.ts"
import { BleedListView, RowSkeleton } from "../../service/routes/index.ts"

/**
 * The same for each section, whatever the real one will hold: a `sectionCount` of 2 draws 6 rows.
 */
const rowsInSection = 3

export const SkillsListSkeleton = ({ sectionCount }: { readonly sectionCount: number }) => (
  <BleedListView skeleton>
    {Array.from({ length: sectionCount }, (_, section) => (
      <SivoListGroup key={section}>
        <SivoListHeading />
        {Array.from({ length: rowsInSection }, (_, row) => (
          <SkillsRowSkeleton key={row} />
        ))}
      </SivoListGroup>
    ))}
  </BleedListView>
)

export const SkillsRowSkeleton = () => (
  <RowSkeleton hasDescription hasTrailing isFramed separator={false} />
)
