import { ROUTER } from ".";

/** Fields of the user, each with the value or the values that make an entry visible. */
export interface Condition {
	/** A title in place of the one made from the path; asked of the user like any other field. */
	label?: string;
	[field: string]: unknown;
}

/** The signed-in user; a guest is `undefined`. */
export type Visitor = object | null | undefined;

abstract class Entry {
	/** Whether the present address lies under this entry's. */
	active = false;

	constructor(
		public path: string,
		readonly condition?: Condition,
	) {}

	get label(): string | null {
		return this.condition?.label ?? null;
	}

	/** The translation key of the title: "/admin/users" gives "admin.users". */
	get title(): string {
		return this.label ?? this.path.split("/").filter(Boolean).join(".");
	}

	/** Whether a user may see this entry. */
	test(user: Visitor = {}): boolean {
		if (!user) return false;
		return Object.entries(this.condition ?? {}).every(([field, accepted]) => {
			const value = Reflect.get(user, field);
			return Array.isArray(accepted)
				? accepted.includes(value)
				: accepted === value;
		});
	}
}

/** An entry that leads to a page; its path is a named route too. */
export class NavItem extends Entry {
	constructor(path: string, condition?: Condition) {
		super(path, condition);
		ROUTER.route(path, path);
	}

	get href(): string {
		return ROUTER.link(this.path);
	}
}

/** A menu, or a menu within another. */
export class NavBar extends Entry {
	readonly children: (NavItem | NavBar)[] = [];
	/** The last entry that the present address lies under. */
	current?: NavItem | NavBar;
	/** Whether the menu is unfolded, in every element that shows it. */
	activeMenu = false;

	constructor(
		path = "",
		condition?: Condition,
		readonly parent: NavBar | null = null,
	) {
		super(path, condition);
	}

	/** Adds an entry. */
	page(path: string, condition?: Condition): this {
		this.children.push(new NavItem(path, condition));
		return this;
	}

	/** Adds a menu within this one, and gives it. */
	node(path: string, condition?: Condition): NavBar {
		const menu = new NavBar(path, condition, this);
		this.children.push(menu);
		return menu;
	}

	navigate(path: string): void {
		this.path = path;
		for (const child of this.children)
			child.active = path.startsWith(child.path);
		this.current = this.children.findLast((child) => child.active);
	}

	visible(user?: Visitor): (NavItem | NavBar)[] {
		return this.children.filter((child) => child.test(user));
	}
}

const bars = new Map<string, NavBar>();
const views = new Set<{ render(): unknown }>();

/** Makes the menu of a name, in place of an earlier one. */
export function navbar(name: string): NavBar {
	const bar = new NavBar();
	bars.set(name, bar);
	// Those that show it may have been there before.
	for (const view of views) view.render();
	return bar;
}

/** Marks the entries that an address lies under, and draws the menus again. */
export function navigate(path: string): void {
	for (const bar of bars.values()) bar.navigate(path);
	for (const view of views) view.render();
}

/** The menu of a name, as long as there is one. */
export const menuOf = (name = ""): NavBar | undefined => bars.get(name);

/** Adds an element that shows a menu; it is drawn after every navigation until it is released. */
export function register(
	name: string,
	view: { render(): unknown },
): NavBar | undefined {
	views.add(view);
	return menuOf(name);
}

export function release(view: { render(): unknown }): void {
	views.delete(view);
}
