// The elements that frame the website's page, and the receiver of pushes for brands that place it.
import "../../kvw/source/atoms/push-receiver/push-receiver";
import "./footer/footer.component";
import "./header/header.component";
import "./waiting/waiting.component";
import { config } from "../../kvw/source/services/config";

if (config.olark) import("./olark/olark.component");
