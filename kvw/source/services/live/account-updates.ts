import { Account } from "../../models/tillora/account";
import webSocket from "./web-socket";

const merge = (news: object) => Account.takeNews(news);

// As in live-updates: each message is merged once, before any element hears it.
webSocket.on("accounts:my", merge).on("verifications:status", merge);
