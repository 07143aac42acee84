/** A diagram of each kind, by the words that ask for it. */
export const diagramSources: Readonly<Record<string, string>> = {
  "sequence|messages": `sequenceDiagram
    actor Driver
    participant Tank
    Driver->>+Tank: How warm is the milk?
    Tank-->>-Driver: 4.1 °C
    loop every hour
        Tank->>Tank: Write it down
    end
    Tank-)Driver: It gets warmer!`,
  "class diagram|classes": `classDiagram
    class Cheese {
        +String name
        +int months
        +ripen()
    }
    Cheese <|-- Fjellost
    Cheese <|-- Brunost
    Shelf "1" o-- "many" Cheese : holds`,
  "state|states": `stateDiagram-v2
    [*] --> Fresh
    Fresh --> Pressed : whey is out
    Pressed --> Ripening : salted
    Ripening --> Sold
    Ripening --> [*] : too old
    Sold --> [*]`,
  "entity|database": `erDiagram
    FARM ||--o{ DELIVERY : sends
    DELIVERY }o--|| TANK : fills
    FARM {
        int id PK
        string name
    }`,
  gantt: `gantt
    title The new cold room
    dateFormat YYYY-MM-DD
    section Building
        Walls      :done, walls, 2026-03-02, 5d
        Cooling    :active, cool, after walls, 6d
    section Opening
        First milk :milestone, after cool, 0d`,
  timeline: `timeline
    title From milk to cheese
    Morning : Milk arrives : Warm it
    Noon : Cut the curd
    Evening : Press it : Salt it`,
  journey: `journey
    title A visit to the dairy
    section Arrive
      Find the door: 3: Visitor
      Put on a coat: 2: Visitor, Guide
    section Taste
      Three cheeses: 5: Visitor`,
  "mindmap|mind map": `mindmap
  root((Open day))
    Food
      Soup
      Three cheeses
    Tours
      Cellar
      Cold room
    Children
      Feed the calves`,
  "git|branches": `gitGraph
    commit id: "Recipe"
    branch herbs
    commit id: "Thyme"
    checkout main
    commit id: "Less salt"
    merge herbs tag: "Spring"`,
  pie: `pie showData title Sold last week
    "Fjellost" : 42
    "Brunost" : 26
    "Gamalost" : 9`,
  quadrant: `quadrantChart
    title What to make next
    x-axis Little work --> Much work
    y-axis Few buy it --> Many buy it
    Butter: [0.2, 0.8]
    Blue cheese: [0.85, 0.55]
    Whey drink: [0.3, 0.2]`,
  "xy|bar chart": `xychart-beta
    title "Litres a month"
    x-axis [Jan, Feb, Mar, Apr, May]
    y-axis "Thousand litres"
    bar [5, 6, 7.5, 8.2, 9.5]
    line [5.5, 6, 7, 8, 9]`,
  "sankey|energy": `sankey-beta
Sun,Cold room,30
Street grid,Cold room,12
Street grid,Office,6
Cold room,Cooling,38
Cold room,Light,4`,
  treemap: `treemap-beta
"Hard"
    "Fjellost": 42
    "Brunost": 26
"Soft"
    "Curd": 18
    "Cream": 9`,
  radar: `radar-beta
  axis salt["Salt"], smell["Smell"], firm["Firm"], sweet["Sweet"]
  curve a["Fjellost"]{3, 2, 5, 2}
  curve b["Gamalost"]{4, 5, 3, 1}
  max 5`,
  "block|blocks": `block-beta
  columns 3
  milk["Milk"] space cheese["Cheese"]
  milk -- "ripens" --> cheese`,
  packet: `packet-beta
  0-15: "Farm"
  16-23: "Temperature"
  24-31: "Check"`,
  requirement: `requirementDiagram
    requirement cold {
        id: 1
        text: Milk stays below 6 °C.
        risk: high
        verifymethod: test
    }
    element probe {
        type: sensor
    }
    probe - satisfies -> cold`,
  "architecture|servers": `architecture-beta
    group dairy(cloud)[Dairy]
    service app(server)[App] in dairy
    service db(database)[Records] in dairy
    app:R --> L:db`,
  kanban: `kanban
  todo[To do]
    a[Clean the press]
  doing[In progress]
    b[Label the wheels]@{ assigned: 'Nora' }`,
  "c4|context": `C4Context
    Person(buyer, "Buyer", "Wants cheese by Friday")
    System(shop, "Shop", "Takes orders")
    System_Ext(post, "Post", "Brings them")
    Rel(buyer, shop, "orders from")
    Rel(shop, post, "sends with")`,
  "swimlane|swim lane|lanes": `swimlane-beta LR
    subgraph buyer [Buyer]
        order([Orders]) 
        eats([Eats])
    end
    subgraph dairy [Dairy]
        pack[Packs] --> send[Sends]
    end
    order --> pack
    send --> eats`,
  renderer: "info",
  "flow|flowchart": `flowchart TB
    milk([Milk arrives]) --> cold{Below 6 °C?}
    cold -->|yes| store[(Tank)]
    cold -->|no| ask[Call the driver]
    ask --> test[/Taste and test/]
    test -->|good| store
    test -->|bad| away([Give it back])
    store --> press[[Make cheese]]`
}
