// The elements that frame the phone's page: one import for each tag that www/phone.html places.
import "./app-footer/app-footer.component";
import "./app-header/app-header.component";
import "./waiting/waiting.component";
