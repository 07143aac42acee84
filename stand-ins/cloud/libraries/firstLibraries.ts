/*
 * Holds the libraries that are there from the start, with their documents and full texts, as plain
 * data. One of them belongs to a project and takes its id from the projects' own list, so the two
 * can't drift apart.
 */
import { projectIds } from "../chats/first-chats/firstProjects.ts"

/** What every workspace has from the beginning. */
export interface FirstLibrary {
  readonly id: string
  /**
   * Once a library is chosen, findPassages drops the words of its name from the question. With
   * "Recipes and limits", the word "limit" no longer helps to find a paragraph.
   */
  readonly name: string
  readonly description: string
  /** Whose files it holds. Only who has the project sees them. */
  readonly projectId?: string
  /** By their names. */
  readonly documents: Readonly<Record<string, FirstDocument>>
}

interface FirstDocument {
  /**
   * Differs between all the documents below. readChosenLibraries picks documents by this id alone,
   * so one id in two chosen libraries would bring in both.
   */
  readonly id: string
  /**
   * Blank lines and headings matter to findPassages: it splits at blank lines and adds the heading
   * above to a paragraph's words. So "ripening" finds "Nine days at 12 °C", though that paragraph
   * lacks the word. A table without blank lines counts as one paragraph.
   */
  readonly text: string
}

export const firstLibraries: readonly FirstLibrary[] = [
  {
    id: "11b7a7e5-0000-4000-8000-000000000001",
    name: "Recipes and limits",
    description: "What the dairy may make, and how warm",
    documents: {
      "Soft cheese.md": {
        id: "soft-cheese",
        text: `# Soft cheese

Warm the milk to 34 °C, add the rennet, and leave it alone for 45 minutes.

## Ripening

Nine days at 12 °C and 92 % humidity. Turn each cheese every morning.

## Keeping

A week at 4 °C. Two hours above 8 °C are the limit; after that it is sold the same day.`
      },
      "Butter.md": {
        id: "butter",
        text: `# Butter

The cream rests for a night at 12 °C. Churn it for 35 minutes, and wash it until the water is clear.

## Salt

Twelve grams for each kilogram. The unsalted one keeps three weeks, the salted one five.`
      },
      "Temperature limits.csv": {
        id: "temperature-limits",
        text: `Room,Lowest,Highest,Who is called
Cold room,2 °C,5 °C,Nora
Ripening room,11 °C,13 °C,Idris
Shop counter,4 °C,7 °C,Nora
Van,2 °C,6 °C,Marit`
      }
    }
  },
  {
    id: "contracts",
    name: "Contracts",
    description: "What we have signed",
    documents: {
      "Milk contract 2026.txt": {
        id: "milk-contract-2026",
        text: `Milk contract 2026

§ 1: Six farms deliver 4,200 litres a day, at 6 °C or less.

§ 4: The price may follow the market at the beginning of each quarter.

§ 7: Either side can end the contract at the end of a year, with three months’ notice.`
      },
      "Lease of the shop.txt": {
        id: "lease-of-the-shop",
        text: `Lease of the shop

§ 2: The rent is 1,850 euros a month, heating included.

§ 5: The sign above the door may be lit until 22:00.`
      }
    }
  },
  {
    id: "spring-catalogue",
    name: "Files of the spring catalogue",
    description: "What its chats draw on",
    projectId: projectIds["spring catalogue"],
    documents: {
      "Texts for the catalogue.md": {
        id: "catalogue-texts",
        text: `# Texts for the catalogue

Sixteen pages, printed by 20 March. Each cheese has a picture and three sentences.`
      }
    }
  }
]
