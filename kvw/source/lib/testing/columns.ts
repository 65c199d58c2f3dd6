/** How many cells each row of an element's table has, as assistive technology counts them. */
export const columnsOf = ({ shadowRoot }: Element): number[] =>
	[...(shadowRoot?.querySelectorAll("[role=table] > [role=row]") ?? [])].map(
		(row) =>
			[...row.children].filter(
				(cell) =>
					cell.matches("[role=cell], [role=rowheader], [role=columnheader]") &&
					getComputedStyle(cell).display !== "none",
			).length,
	);
