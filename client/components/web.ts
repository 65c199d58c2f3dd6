// The elements that frame the website's page, and the receiver of pushes for brands that place it.
import "../../kvw/source/atoms/push-receiver/push-receiver";
import "./header/header.component";
import "./waiting/waiting.component";
import { idle } from "../../kvw/source/lib/idle";
import { config } from "../../kvw/source/services/config";

if (config.olark) import("./olark/olark.component");

// It lies below the page, which comes first.
idle().then(() => import("./footer/footer.component"));
