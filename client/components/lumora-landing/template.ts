/*
 * Draws the landing page from the component's state: a banner, then the blocks that come to life
 * on scrolling, then the Android link once more. Small functions build the parts that recur or
 * move about. The sections made by block() are tied to the component, which finds them by class,
 * reads their name on scrolling and puts it into the active set; the next draw turns that into the
 * class "active".
 */
import { $, type Child } from "../../../kvw/source/lib/template";
import { withCurrency } from "../../../kvw/source/services/texts/money";
import type { Block, LumoraLanding } from "./lumora-landing.component";
import css from "./style.css?inline";

/** The pictures that take turns, each with the three parts of its title; the second stands out. */
const slides: [picture: string, ...title: string[]][] = [
	["banner1.png", "team_banao", "lakh_jeeto", "game_on"],
	["banner3.png", "win_an", "all_expenses", "play_now"],
	["banner2.png"],
];

/**
 * Each entry is the key of a text, and its place gives the rest: "product_item2" has index 1, so
 * its card shows the number 2 and pic_2.png.
 */
const steps = ["product_item", "product_item2", "product_item3"];
const promises = ["promo_item", "promo_item2", "promo_item3"];
/**
 * The keys name the texts, the values the pictures; they are shown in the order written here.
 */
const reasons = {
	about_item: "lumora/calendar.svg",
	about_item2: "lumora/friends_playing.svg",
	about_item3: "lumora/devices.svg",
};

export default (landing: LumoraLanding) => {
	const { screen, t, tournamentsCount } = landing;

	// A browser takes the first source whose type it knows, so "banner1.png" is offered as
	// banner1.webp first and as PNG otherwise. An SVG gets no such source. Pictures load lazily
	// unless isLate is false, as for the banner's icon and its first slide, which are wanted at
	// once. The sizes let the browser keep room before a picture has loaded.
	const picture = (path: string, size: number[], isLate = true) =>
		$("picture", {}, [
			path.endsWith(".png") &&
				$("source", {
					srcset: landing.assetPath(path.replace(".png", ".webp")),
					type: "image/webp",
				}),
			$("img", {
				src: landing.assetPath(path),
				alt: "",
				width: size[0],
				height: size[1],
				loading: isLate ? "lazy" : undefined,
			}),
		]);

	// The component collects the elements with "lumo-animation-js" once, when attached, and adds
	// their data-block to the active set. Without the class a section would not be found, and
	// without the name the wrong entry would be added, so both belong together and the sections
	// must be there from the first draw.
	const block = (name: Block, children: readonly Child[]) =>
		$(
			"section",
			{
				class: [
					`lumo-${name}`,
					"lumo-animation-js",
					{ active: landing.active.has(name) },
				],
				"data-block": name,
			},
			children,
		);

	// Used twice, in the banner and at the end of the page. It gives false unless the screen is
	// mobile and an Android browser, not the app, shows the page.
	const androidApp = () =>
		screen.isMobile &&
		landing.isAndroidWeb &&
		$(
			"kv-button",
			{
				key: "android",
				danger: true,
				href: "/apps/android",
				// No page of the app, but one of the site.
				target: "_self",
			},
			[t("download_android_app")],
		);

	// The way in is drawn only while nobody is signed in, and the counters are marked "vacant"
	// until the prize pool is known. In a slide the first entry is the picture and the rest the
	// title: of the first slide "lakh_jeeto" has part 1 and gets the accent. The third has no
	// title and so no caption.
	const banner = () =>
		$("section", { class: "lumo-banner" }, [
			$("div", { class: "inner" }, [
				$("div", { class: "intro" }, [
					$("h1", {}, [
						t("banner_title"),
						" ",
						$("span", { class: "accent" }, [t("banner_title_namber")]),
						picture("lumora/cricket-icon.png", [96, 96], false),
					]),
					!landing.current &&
						$(
							"kv-button",
							{
								key: "register",
								class: "register",
								accent: true,
								"(click)": () => landing.register(),
							},
							[t("get_access_button")],
						),
					$("dl", { class: { counters: true, vacant: !landing.hasFigures } }, [
						$("div", {}, [
							$("dt", {}, [t("tournaments_open")]),
							$("dd", {}, [tournamentsCount]),
						]),
						$("div", { class: "prizes" }, [
							$("dt", {}, [t("prizes_available")]),
							$("dd", {}, [
								withCurrency(t, landing.humanNumbers(landing.prizePool)),
							]),
						]),
					]),
					$("div", { class: "buttons" }, [
						$(
							"kv-button",
							{ bordered: true, transparent: true, href: "/tournaments" },
							[
								t("tournament_lobby"),
								$("kv-icon", { name: "ui--arrow_right" }),
							],
						),
						androidApp(),
					]),
				]),
				$("div", { class: "slides" }, [
					$(
						"div",
						{ class: "strip" },
						slides.map(([path, ...title], index) =>
							$("figure", {}, [
								picture(path, [600, 560], index > 0),
								title.length > 0 &&
									$(
										"figcaption",
										{},
										title.map((key, part) =>
											$("span", { class: { accent: part === 1 } }, [
												t(key),
												" ",
											]),
										),
									),
							]),
						),
					),
				]),
			]),
		]);

	// Built once for each draw and placed in either the carousel or the plain row, so both show
	// the same cards.
	const cards = steps.map((key, index) =>
		$("a", { key, class: "card", href: "/tournaments" }, [
			$("span", { class: "number" }, [index + 1]),
			picture(`lumora/pic_${index + 1}.png`, [320, 220]),
			$("span", { class: "text" }, [t(key)]),
		]),
	);

	// The two places that call this have opposite conditions, so one title is drawn: before the
	// promises on a device, among them elsewhere.
	const promoTitle = () => $("h2", { key: "title" }, [t("promo_title")]);

	return [
		$("style", {}, [css]),
		banner(),
		block("offer", [
			block("product", [
				$(
					"h2",
					{},
					screen.isTablet
						? [t("product_title_tablet")]
						: [
								$("span", {}, [t("product_title")]),
								" ",
								$("span", {}, [t("product_title_after")]),
							],
				),
				landing.hasCarousel
					? $("kv-carousel", { key: "swiped", class: "swiped" }, [
							...cards,
							// The carousel gives the last page no mark.
							$("span", { key: "end", class: "last" }),
						])
					: $("div", { key: "cards", class: "cards" }, [cards]),
			]),
		]),
		block("promo", [
			screen.isDevice && promoTitle(),
			$("div", { class: "promises" }, [
				!screen.isDevice && promoTitle(),
				$(
					"ul",
					{},
					promises.map((key) => $("li", {}, [t(key)])),
				),
			]),
		]),
		block(
			"about",
			Object.entries(reasons).map(([key, path]) =>
				$("a", { href: "/tournaments" }, [
					$("span", { class: "circle" }, [picture(path, [96, 96])]),
					t(key),
				]),
			),
		),
		$("div", { class: "end" }, [androidApp()]),
	];
};
