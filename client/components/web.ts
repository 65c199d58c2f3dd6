// The elements that frame the website's page: one import for each tag that www/index.html places.
import "../../kvw/source/atoms/push-receiver";
import "./footer";
import "./header";
import { config } from "../../kvw/source/services/config";

if (config.olark) import("./olark");
